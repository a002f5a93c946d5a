#include "localportal/bingo/players.h"

#include <algorithm>

#include "rules/bingo.h"

namespace localportal {

using namespace rules::bingo;

constexpr int64_t BonusHour = 3600;

BingoHarvest HarvestOf(const std::vector<Card>& cards, const std::vector<int>& balls, size_t called) {
  const Calls calls(balls);
  const auto isOpen = [&](int number) { return calls.Of(number) <= int(called); };
  BingoHarvest harvest;
  for (const auto& card : cards) {
    for (const auto& star : card.stars)
      if (isOpen(star.ball)) harvest.Points += star.points;
    for (const auto& hidden : card.gems) {
      if (!isOpen(hidden.ball)) continue;
      harvest.Gems.blue += hidden.gems.at(0);
      harvest.Gems.green += hidden.gems.at(1);
      harvest.Gems.red += hidden.gems.at(2);
    }
  }
  return harvest;
}

BingoPlayers::BingoPlayers(Portal& portal) : m_bank(portal.Get<BingoBank>()), m_database(portal.Get<Database>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_players (account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE,"
      " points INTEGER NOT NULL DEFAULT 0, blue INTEGER NOT NULL DEFAULT 0, green INTEGER NOT NULL DEFAULT 0,"
      " red INTEGER NOT NULL DEFAULT 0, collected INTEGER NOT NULL DEFAULT 0, tutorial INTEGER NOT NULL DEFAULT 1,"
      " learnt INTEGER NOT NULL DEFAULT 0,"
      " preferences TEXT NOT NULL)");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_harvests (account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      " match TEXT NOT NULL, points INTEGER NOT NULL, blue INTEGER NOT NULL, green INTEGER NOT NULL,"
      " red INTEGER NOT NULL)");
  m_database.Together([this] { EarnExpected("%"); });
}

Database::Row BingoPlayers::Of(int64_t player) {
  static const std::string usual = rules::ToJson(SetUserPreferences{
      .sounds = true, .voices = true, .infoRoom = true, .extraBallOffer = true, .privateChat = "ACCEPT_ALL"});
  m_database.Run("INSERT OR IGNORE INTO bingo_players (account, preferences) VALUES (?, ?)", {player, usual});
  return m_database
      .Ask(
          "SELECT points, blue, green, red, collected, tutorial, preferences, learnt FROM bingo_players WHERE account "
          "= ?",
          {player})
      .at(0);
}

void BingoPlayers::Fill(int64_t player, UserAccount& user, BingoProfile& profile) {
  const auto kept = Of(player);
  SetUserPreferences preferences;
  rules::FromJson(kept.Text(6), preferences);
  user.experience = Level(player);
  user.preferences = {.sounds = preferences.sounds,
                      .voices = preferences.voices,
                      .infoRoom = preferences.infoRoom,
                      .showExtraBall = preferences.extraBallOffer,
                      .manualMarking = preferences.manualMarking,
                      .privateChat = preferences.privateChat};
  profile.gems = {int(kept.Int(1)), int(kept.Int(2)), int(kept.Int(3))};
  profile.showTutorial = kept.Int(5) != 0;
  profile.preferences = {preferences.extraBallOffer, preferences.manualMarking};
  for (const auto& row : m_database.Ask("SELECT price, count FROM bingo_free_cards WHERE account = ?", {player}))
    profile.availableFreeCards.push_back({row.Int(0), int(row.Int(1))});
}

// The first level takes 100 points, and each further one 100 more.
LevelProgression BingoPlayers::Level(int64_t player, int morePoints) {
  LevelProgression at{.level = 1, .points = int(Of(player).Int(0)) + morePoints, .max_points_by_level = 100};
  at.numRewards = GiftsInLevel;
  while (at.points >= at.max_points_by_level) {
    at.min_points_by_level = at.max_points_by_level;
    at.max_points_by_level += ++at.level * 100;
  }
  return at;
}

void BingoPlayers::Earn(const std::map<int64_t, BingoHarvest>& harvests) {
  for (const auto& [player, harvest] : harvests) {
    Of(player);
    m_database.Run(
        "UPDATE bingo_players SET points = points + ?, blue = blue + ?, green = green + ?, red = red + ?"
        " WHERE account = ?",
        {int64_t(harvest.Points), int64_t(harvest.Gems.blue), int64_t(harvest.Gems.green), int64_t(harvest.Gems.red),
         player});
  }
}

void BingoPlayers::Expect(const std::string& match, const std::map<int64_t, BingoHarvest>& harvests) {
  for (const auto& [player, harvest] : harvests)
    m_database.Run("INSERT INTO bingo_harvests VALUES (?, ?, ?, ?, ?, ?)",
                   {player, match, int64_t(harvest.Points), int64_t(harvest.Gems.blue), int64_t(harvest.Gems.green),
                    int64_t(harvest.Gems.red)});
}

void BingoPlayers::EarnExpected(const std::string& match) {
  for (const auto& row :
       m_database.Ask("SELECT account, points, blue, green, red FROM bingo_harvests WHERE match LIKE ?", {match}))
    Earn({{row.Int(0), {int(row.Int(1)), {int(row.Int(2)), int(row.Int(3)), int(row.Int(4))}}}});
  m_database.Run("DELETE FROM bingo_harvests WHERE match LIKE ?", {match});
}

Gems BingoPlayers::GemsOf(int64_t player) {
  const auto kept = Of(player);
  return {int(kept.Int(1)), int(kept.Int(2)), int(kept.Int(3))};
}

bool BingoPlayers::SpendGems(int64_t player, const Gems& gems) {
  const int64_t blue = gems.blue, green = gems.green, red = gems.red;
  return m_database.Run(
             "UPDATE bingo_players SET blue = blue - ?, green = green - ?, red = red - ?"
             " WHERE account = ? AND blue >= ? AND green >= ? AND red >= ?",
             {blue, green, red, player, blue, green, red}) > 0;
}

CardBonus BingoPlayers::Bonus(int64_t player, int64_t price) {
  const int64_t since = Database::Now() - Of(player).Int(4);
  const int64_t left = since < -LargestSlip ? 0 : std::clamp<int64_t>(BonusHour - since, 0, BonusHour);
  return {price, HourlyCards, int(left), left == 0};
}

bool BingoPlayers::Collect(int64_t player, int64_t price) {
  if (!Bonus(player, price).collectable) return false;
  m_database.Together([&] {
    m_database.Run("UPDATE bingo_players SET collected = ? WHERE account = ?", {Database::Now(), player});
    m_bank.GiveFreeCards(player, price, HourlyCards);
  });
  return true;
}

void BingoPlayers::SetPreferences(int64_t player, const SetUserPreferences& preferences) {
  Of(player);
  m_database.Run("UPDATE bingo_players SET preferences = ? WHERE account = ?", {rules::ToJson(preferences), player});
}

SetUserPreferences BingoPlayers::PreferencesOf(int64_t player) {
  SetUserPreferences preferences;
  rules::FromJson(Of(player).Text(6), preferences);
  return preferences;
}

void BingoPlayers::SetShowTutorial(int64_t player, bool shows) {
  Of(player);
  m_database.Run("UPDATE bingo_players SET tutorial = ? WHERE account = ?", {int64_t(shows), player});
}

void BingoPlayers::Teach(int64_t player) {
  if (HasLearnt(player)) return;
  m_database.Together([&] {
    m_database.Run("UPDATE bingo_players SET learnt = 1, tutorial = 0 WHERE account = ?", {player});
    m_bank.Pay({{player, FirstLine + FirstBingo}});
  });
}

}  // namespace localportal
