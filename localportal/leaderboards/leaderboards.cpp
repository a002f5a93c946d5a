#include "localportal/leaderboards/leaderboards.h"

#include <algorithm>

#include "engine/loop.h"
#include "localportal/accounts/accounts.h"
#include "localportal/tables/hosts.h"
#include "quillongames/api/leaderboard/leaderboard.rpc.h"

namespace localportal {

namespace api = quillongames::api::leaderboard;

namespace {

constexpr int64_t DaysBefore = 40;  // that residents have played before anybody came

int64_t Today() {
  return std::chrono::duration_cast<std::chrono::days>(engine::Loop::Current().Utc().time_since_epoch()).count();
}

// The first day that counts. Weeks begin on Monday.
int64_t FirstDay(api::TimeFrame frame) {
  const int64_t today = Today();
  const std::chrono::year_month_day date{std::chrono::sys_days(std::chrono::days(today))};
  switch (frame) {
    case api::TIME_FRAME_DAILY:
      return today;
    case api::TIME_FRAME_WEEKLY:
      return today - (today + 3) % 7;
    case api::TIME_FRAME_MONTHLY:
      return today - int64_t(unsigned(date.day())) + 1;
    case api::TIME_FRAME_YEARLY:
      return std::chrono::sys_days(date.year() / 1 / 1).time_since_epoch().count();
    default:
      return 0;
  }
}

// What somebody with so many chips has won on a day: more for those who play well and boldly, and in all the days
// before anybody came less than they have.
int64_t WinOf(const Resident& who, int64_t chips, const std::string& game, int64_t day) {
  uint64_t lot = std::hash<std::string>()(who.Key + game) ^ (uint64_t(day) * 0x9E3779B97F4A7C15);
  lot = (lot ^ (lot >> 29)) * 0xBF58476D1CE4E5B9;
  lot ^= lot >> 32;
  const double luck = double(lot % 1000) / 1000;
  const bool isFavourite = std::ranges::count(who.Games, game) > 0;
  if (luck < (isFavourite ? 0.35 : 0.85)) return 0;  // they did not play, or lost
  const double share = luck * (2 + 10 * who.Has.Skill + 8 * who.Has.Bold) * (isFavourite ? 1 : 0.3) / 2000;
  return int64_t(share * double(chips) / 50) * 50;
}

}  // namespace

Leaderboards::Leaderboards(Portal& portal) : m_portal(portal), m_database(portal.Get<Database>()) {
  portal.Get<Accounts>();  // its tables come first
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS wins ("
      "player INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "game TEXT NOT NULL, day INTEGER NOT NULL, chips INTEGER NOT NULL, PRIMARY KEY (player, game, day))");
  m_database.Run("CREATE TABLE IF NOT EXISTS wins_told (day INTEGER NOT NULL)");  // until when residents have won
}

void Leaderboards::Won(int64_t player, const std::string& game, int64_t chips) {
  if (chips <= 0) return;
  m_database.Run(
      "INSERT INTO wins VALUES (?, ?, ?, ?) ON CONFLICT (player, game, day) DO UPDATE SET chips = chips + "
      "excluded.chips",
      {player, game, Today(), chips});
}

void Leaderboards::LetResidentsWin() {
  const auto told = m_database.Ask("SELECT day FROM wins_told");
  const int64_t today = Today(), first = told.empty() ? today - DaysBefore : told.front().Int(0) + 1;
  if (first > today) return;
  m_database.Together([&] {
    for (const auto& one : m_portal.Get<Residents>().All()) {
      const int64_t has = m_portal.Get<Accounts>().Find(one.Id)->Chips;
      for (const auto& [game, kind] : GameKind::All())
        for (int64_t day = std::max(first, today - DaysBefore); day <= today; ++day)
          if (const int64_t chips = kind.IsMiniGame ? 0 : WinOf(one, has, game, day))
            m_database.Run(
                "INSERT INTO wins VALUES (?, ?, ?, ?) ON CONFLICT (player, game, day) DO UPDATE SET chips = chips + "
                "excluded.chips",
                {one.Id, game, day, chips});
    }
    m_database.Run("DELETE FROM wins_told");
    m_database.Run("INSERT INTO wins_told VALUES (?)", {today});
  });
}

std::vector<Leaderboards::Score> Leaderboards::Top(const std::string& prefix, TimeFrame frame, uint64_t count) {
  LetResidentsWin();
  std::vector<Score> scores;
  const auto rows = m_database.Ask(
      "SELECT player, SUM(chips) AS won, COUNT(*) OVER () FROM wins WHERE day >= ?1 AND (game = ?2 OR ?2 = ?3) "
      "GROUP BY player ORDER BY won DESC, player LIMIT ?4",
      {FirstDay(frame), prefix, std::string(WholePortal), int64_t(std::min<uint64_t>(count, 1'000'000))});
  for (const auto& row : rows) {
    auto& score = scores.emplace_back();
    score.set_player_id(std::to_string(row.Int(0)));
    score.set_value(double(row.Int(1)));
    score.set_total(uint64_t(row.Int(2)));
    score.set_rank(scores.size());
  }
  return scores;
}

Leaderboards::Score Leaderboards::Of(const std::string& player, const std::string& prefix, TimeFrame frame) {
  const auto all = Top(prefix, frame, 1'000'000);
  const auto found = std::ranges::find(all, player, [](const Score& one) { return one.player_id(); });
  if (found != all.end()) return *found;
  Score none;
  none.set_player_id(player);
  none.set_total(all.size());
  return none;
}

namespace {

// Anybody may ask: these calls carry no session.
const Serves leaderboards([](Portal& portal) {
  portal.On<rpc::LeaderboardService::List>(
      [](const Caller&, const api::ListRequest& request) -> Answer<api::ListResponse> {
        api::ListResponse response;
        auto& board = *response.add_leaderboard();
        board.set_id(request.prefix() + ":" + Leaderboards::ChipsWon);
        board.set_prefix(request.prefix());
        board.set_name(Leaderboards::ChipsWon);
        board.set_order(api::ORDER_LARGER_IS_BETTER);
        board.set_score_type(api::SCORE_TYPE_CUMULATIVE);
        return response;
      });
  portal.On<rpc::LeaderboardService::TopN>(
      [&portal](const Caller&, const api::TopNRequest& request) -> Answer<api::TopNResponse> {
        api::TopNResponse response;
        for (auto& score : portal.Get<Leaderboards>().Top(request.prefix(), request.time_frame(), request.n()))
          *response.add_scores() = std::move(score);
        return response;
      });
  portal.On<rpc::LeaderboardService::PlayerScore>(
      [&portal](const Caller&, const api::PlayerScoreRequest& request) -> Answer<api::PlayerScoreResponse> {
        api::PlayerScoreResponse response;
        *response.mutable_score() =
            portal.Get<Leaderboards>().Of(request.player_id(), request.prefix(), request.time_frame());
        return response;
      });
});

}  // namespace
}  // namespace localportal
