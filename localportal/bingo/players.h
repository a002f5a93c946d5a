#pragma once
#include <map>

#include "localportal/bingo/bank.h"

namespace localportal {

// What a match leaves on a player's cards besides chips
struct BingoHarvest {
  int Points = 0;
  rules::bingo::Gems Gems;
};
BingoHarvest HarvestOf(const std::vector<rules::bingo::Card>& cards, const std::vector<int>& balls, size_t called);

// What the bingo server keeps of each player: points, gems, free cards each hour, preferences, and whether they have
// learnt the game.
class BingoPlayers {
 public:
  static constexpr int HourlyCards = 4;
  static constexpr int64_t LargestSlip = 60;  // of the clock; what it has taken down further ahead holds nobody up
  static constexpr int GiftsInLevel = 3;      // at even distances; the last one waits at its end
  static constexpr int64_t DearestFreeCard = 100;
  static constexpr int64_t FirstLine = 500, FirstBingo = 3'000;  // what a newcomer wins in the lesson

  explicit BingoPlayers(Portal& portal);

  void Fill(int64_t player, rules::bingo::UserAccount& user, rules::bingo::BingoProfile& profile);
  rules::bingo::LevelProgression Level(int64_t player, int morePoints = 0);
  void Earn(const std::map<int64_t, BingoHarvest>& harvests);
  // What the cards bring in a match that begins. They earn it with the bingo, or when the portal begins again.
  void Expect(const std::string& match, const std::map<int64_t, BingoHarvest>& harvests);
  void EarnExpected(const std::string& match);
  rules::bingo::Gems GemsOf(int64_t player);
  // False, and nothing changes, if the player has fewer of any colour.
  bool SpendGems(int64_t player, const rules::bingo::Gems& gems);

  // The free cards of this hour, for rooms of this price. False if it is too early for more.
  rules::bingo::CardBonus Bonus(int64_t player, int64_t price);
  bool Collect(int64_t player, int64_t price);

  void SetPreferences(int64_t player, const rules::bingo::SetUserPreferences& preferences);
  rules::bingo::SetUserPreferences PreferencesOf(int64_t player);
  bool WantsExtraBalls(int64_t player) { return PreferencesOf(player).extraBallOffer; }
  void SetShowTutorial(int64_t player, bool shows);
  // The first match, which a script plays, brings its prizes once.
  bool HasLearnt(int64_t player) { return !TeachesNewcomers || Of(player).Int(7) != 0; }
  bool TeachesNewcomers = true;  // most tests would rather not wait for it
  void Teach(int64_t player);

 private:
  Database::Row Of(int64_t player);

  BingoBank& m_bank;
  Database& m_database;
};

}  // namespace localportal
