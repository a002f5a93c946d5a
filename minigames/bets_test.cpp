#include "minigames/bets.h"

#include <gmock/gmock.h>

#include "rules/minislot.h"

namespace minigames {
namespace {
using testing::ElementsAre;
}

TEST(MinigameBets, FollowThePlayersChips) {
  const std::vector<int64_t> slot(rules::minislot::Bets.begin(), rules::minislot::Bets.end());
  EXPECT_THAT(BetWindow(slot, 20'000, {}), ElementsAre(300, 750, 1500, 3000));
  EXPECT_THAT(BetWindow(slot, 30'000, {}), ElementsAre(300, 750, 1500, 3000)) << "300 is not below 300";
  EXPECT_THAT(BetWindow(slot, 100'000, {}), ElementsAre(750, 1500, 3000, 7500));
  EXPECT_THAT(BetWindow(slot, 10'000'000'000, {}), ElementsAre(1'500'000, 3'000'000, 15'000'000, 30'000'000));
  const std::vector<int64_t> poker = {30, 150, 300, 1500, 3000, 15000};
  EXPECT_THAT(BetWindow(poker, 1'000'000, {}), ElementsAre(300, 1500, 3000, 15000)) << "moved down";
  EXPECT_THAT(BetWindow({30, 75}, 1'000, {}), ElementsAre(30, 75)) << "no more than there are";
  EXPECT_THAT(BetWindow({}, 1'000, {}), ElementsAre());
  EXPECT_THAT(BetWindow(poker, 1'000, {.betListLength = 0}), ElementsAre(30));
}

// After a win the window moves on: the stake must not go with it.
TEST(MinigameBets, KeepTheAmount) {
  EXPECT_EQ(Nearest({750, 1500, 3000, 7500}, 1500), 1500);
  EXPECT_EQ(Nearest({7500, 15000, 30000, 75000}, 300), 7500);
  EXPECT_EQ(Nearest({}, 300), 0);
}

}  // namespace minigames
