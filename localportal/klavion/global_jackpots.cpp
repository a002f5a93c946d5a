#include "localportal/klavion/global_jackpots.h"

#include "localportal/people/residents.h"
#include "localportal/profile/avatars.h"

namespace localportal {
namespace {

using Json = Klavion::Json;

struct Kind {
  const char* Name;
  int Id;  // of which the machines ask
  int64_t From, PerMinute;
};
constexpr Kind Kinds[] = {{"GRAND JACKPOT", 58573, 5'000'000, 900},
                          {"SUPER JACKPOT", 58720, 1'000'000, 300},
                          {"MEGA JACKPOT", 58728, 250'000, 90}};
constexpr double ShareOfStake = 0.003;
constexpr int64_t ToldFor = 60;  // seconds that a winner is named
constexpr double LeastPause = 400, LongestPause = 1200;
constexpr size_t WinsBefore = 9;
constexpr int64_t SecondsBetweenWins = 2 * 3600;

const Serves globalJackpots([](Portal& portal) {
  auto& jackpots = portal.Get<GlobalJackpots>();
  for (const char* path : {"/Jackpot/GetGlobalJackpotData/", "/Jackpot/GetPersonalJackpotData/"})
    portal.Get<Klavion>().On(path, [&jackpots](const Account& who, const Klavion::Form&) -> Json {
      return {{"ResultCode", 0}, {"jackpots", jackpots.Tell(who)}};
    });
});

}  // namespace

GlobalJackpots::GlobalJackpots(Portal& portal)
    : m_portal(portal), m_database(portal.Get<Database>()), m_chance(portal.Entropy()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS slots_jackpots_won (id INTEGER PRIMARY KEY AUTOINCREMENT, kind INTEGER, "
      "account INTEGER, chips INTEGER, time INTEGER)");
  m_database.Run("CREATE TABLE IF NOT EXISTS slots_jackpots (kind INTEGER PRIMARY KEY, since INTEGER)");
  for (int64_t ordinal = 1; ordinal <= int64_t(std::size(Kinds)); ++ordinal)
    m_database.Run("INSERT OR IGNORE INTO slots_jackpots VALUES (?, ?)", {ordinal, Database::Now()});
  m_portal.Get<Residents>().AtWake([this] { OthersWin(); });
  m_portal.Get<Accounts>().AtSignIn([this](const Account&, Accounts::SignInData&) { AddWinsBefore(); });
}

// Residents have played here before anybody else comes.
void GlobalJackpots::AddWinsBefore() {
  if (!m_database.Ask("SELECT 1 FROM slots_jackpots_won LIMIT 1").empty()) return;
  const auto& all = m_portal.Get<Residents>().All();
  for (size_t win = 0; win < WinsBefore; ++win) {
    const int64_t ordinal = 1 + int64_t(win % std::size(Kinds));
    m_database.Run("INSERT INTO slots_jackpots_won (kind, account, chips, time) VALUES (?, ?, ?, ?)",
                   {ordinal, all[win * 7 % all.size()].Id, Kinds[ordinal - 1].From + 7'310 * int64_t(win),
                    Database::Now() - int64_t(WinsBefore - win) * SecondsBetweenWins});
  }
}

int64_t GlobalJackpots::ChipsIn(int ordinal) {
  const Kind& kind = Kinds[ordinal - 1];
  const int64_t since =
      m_database.Ask("SELECT since FROM slots_jackpots WHERE kind = ?", {int64_t(ordinal)}).front().Int(0);
  return kind.From + std::max<int64_t>(0, Database::Now() - since) / 60 * kind.PerMinute;
}

Json GlobalJackpots::TellOne(int ordinal, const Account& who) {
  const int64_t chips = ChipsIn(ordinal);
  Json told{{"Ordinal", ordinal},
            {"CurrentAmount", chips},
            {"JackpotInstanceId", Kinds[ordinal - 1].Id},
            {"JackpotConfigId", ordinal},
            {"IsJackpotHot", chips >= 3 * Kinds[ordinal - 1].From / 2},
            {"DisplayName", Kinds[ordinal - 1].Name},
            {"LastWinners", Json::array()}};
  auto& accounts = m_portal.Get<Accounts>();
  for (const auto& row :
       m_database.Ask("SELECT account, chips, time FROM slots_jackpots_won WHERE kind = ? ORDER BY id DESC LIMIT 3",
                      {int64_t(ordinal)})) {
    const auto winner = accounts.Find(row.Int(0));
    if (!winner) continue;
    if (told["LastWinners"].empty() && std::abs(Database::Now() - row.Int(2)) < ToldFor) {
      told["WinData"] = {{"WinnerName", winner->Username}, {"IsWinnerCurrentUser", winner->Id == who.Id}};
      told["CurrentAmount"] = row.Int(1);
    }
    told["LastWinners"].push_back(
        {{"Name", winner->Username}, {"WinAmount", row.Int(1)}, {"PictureUrl", AvatarOf(m_portal, *winner)}});
  }
  return told;
}

Json GlobalJackpots::Tell(const Account& who) {
  Json all = Json::array();
  for (int ordinal = 1; ordinal <= int(std::size(Kinds)); ++ordinal) all.push_back(TellOne(ordinal, who));
  return all;
}

void GlobalJackpots::LetWin(int ordinal, const Account& who) {
  m_database.Run("INSERT INTO slots_jackpots_won (kind, account, chips, time) VALUES (?, ?, ?, ?)",
                 {int64_t(ordinal), who.Id, ChipsIn(ordinal), Database::Now()});
  m_database.Run("REPLACE INTO slots_jackpots VALUES (?, ?)", {int64_t(ordinal), Database::Now()});
}

int64_t GlobalJackpots::Play(const Account& who, int64_t stake, Json& answer) {
  int64_t won = 0;
  for (int ordinal = 1; ordinal <= int(std::size(Kinds)); ++ordinal) {
    const int64_t chips = ChipsIn(ordinal);
    const double likely = ShareOfStake * double(stake) / double(chips);
    if (WinsNext != ordinal && m_chance.Between(0, 1) >= likely) continue;
    WinsNext = 0;
    LetWin(ordinal, who);
    won += chips;
    answer["GlobalJackpots"].push_back(TellOne(ordinal, who));
  }
  return won;
}

engine::Routine GlobalJackpots::OthersWin() {
  auto& residents = m_portal.Get<Residents>();
  while (residents.AreAwake()) {
    co_await engine::RealSeconds(residents.Between(LeastPause, LongestPause));
    const Resident& winner = residents.All()[residents.Below(residents.All().size())];
    LetWin(1 + int(residents.Below(std::size(Kinds))), *m_portal.Get<Accounts>().Find(winner.Id));
  }
}

}  // namespace localportal
