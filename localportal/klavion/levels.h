#pragma once
#include <algorithm>

#include "localportal/accounts/accounts.h"

namespace localportal {

// How far players have come at the slots. Experience is chips staked; from each level to the next it takes 5,000 more
// than before. Who stakes much has more stars, which multiply what the timer gives.
class SlotsLevels {
 public:
  explicit SlotsLevels(Portal& portal);

  struct Level {
    int64_t Number = 1, Experience = 0, Next = 0;  // since it was reached, and what the next one takes
  };
  Level Of(int64_t account);
  Level Add(int64_t account, int64_t experience);
  // For reaching it. It stops growing at the tenth: newcomers get more than the machines keep, but not for ever.
  static int64_t BonusOf(int64_t level) { return 500 * std::min<int64_t>(level, 10); }
  static int64_t BonusesFrom(int64_t before, int64_t now) {
    int64_t all = 0;
    while (before < now) all += BonusOf(++before);
    return all;
  }

  struct Stars {
    int Number = 1;
    int64_t Points = 0, Next = 0;  // 0 after the last star
    double Multiplier = 1;
  };
  Stars StarsOf(int64_t account);
  struct Star {
    int64_t FromPoints;
    double Multiplier;
  };
  static constexpr Star AllStars[] = {{0, 1}, {1'000, 1.5}, {10'000, 2}, {50'000, 3}, {250'000, 5}};

  // The timer's bonus, every four hours.
  int64_t TimerBonusOf(int64_t account);

 private:
  int64_t StakedBy(int64_t account);

  Database& m_database;
};

}  // namespace localportal
