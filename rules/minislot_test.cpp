/*
 * Checks single prizes at a stake of 300, then the sum over all combinations for each stake.
 */
#include "rules/minislot.h"

#include <gmock/gmock.h>

namespace rules::minislot {

TEST(MiniSlot, PaysWhatItsTableSays) {
  const struct {
    Figures Shown;
    int64_t Pays;
  } cases[] = {{{7, 7, 7}, 30'000}, {{1, 1, 1}, 1'500}, {{7, 2, 7}, 600}, {{6, 6, 1}, 300},
               {{3, 5, 5}, 150},    {{4, 4, 5}, 150},   {{3, 3, 7}, 0},   {{1, 2, 3}, 0}};
  for (const auto& one : cases) EXPECT_EQ(Pays(one.Shown, 300), one.Pays) << testing::PrintToString(one.Shown);
}

// Three alike pay 255 stakes in all. A pair comes in 18 combinations: 36 + 18 + 9 + 9 = 72 more.
TEST(MiniSlotOdds, All343CombinationsPay327Stakes) {
  for (const int64_t bet : Bets) {
    int64_t all = 0;
    for (int one = 1; one <= 7; ++one)
      for (int two = 1; two <= 7; ++two)
        for (int three = 1; three <= 7; ++three) all += Pays({one, two, three}, bet);
    EXPECT_EQ(all, 327 * bet);
  }
}

}  // namespace rules::minislot
