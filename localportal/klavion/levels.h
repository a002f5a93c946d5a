#pragma once
#include "localportal/accounts/accounts.h"

namespace localportal {

// How far players have come at the slots. Experience is chips staked; from each level to the next it takes 5,000 more
// than before.
class SlotsLevels {
 public:
  explicit SlotsLevels(Portal& portal);

  struct Level {
    int64_t Number = 1, Experience = 0, Next = 0;  // since it was reached, and what the next one takes
  };
  Level Of(int64_t account);
  Level Add(int64_t account, int64_t experience);

 private:
  Database& m_database;
};

}  // namespace localportal
