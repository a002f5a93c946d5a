/*
 * Checks the moves of a hand on a chain and on an empty table, and the names under which modes and
 * points are noted.
 */
#include "rules/dominoes.h"

#include <gmock/gmock.h>

#include "rules/noted.h"

namespace {

using namespace rules::dominoes;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

TEST(DominoRules, TurnATileSoThatItFits) {
  const Tiles chain = {{2, 4}, {4, 4}, {4, 5}};
  // The open ends are 2 and 5. The tile 2-5 goes to both and lies as 5-2 each time, while 5-6 fits
  // only the right.
  EXPECT_THAT(MovesOf({{2, 5}, {1, 3}, {5, 6}}, chain),
              UnorderedElementsAre(Laying{{5, 2}, false}, Laying{{5, 2}, true}, Laying{{5, 6}, true}));
  EXPECT_THAT(MovesOf({{1, 3}, {0, 6}}, chain), IsEmpty());
}

TEST(DominoRules, OpenWithTheHighestDouble) {
  EXPECT_THAT(MovesOf({{5, 6}, {1, 1}, {3, 3}}, {}, true), UnorderedElementsAre(Laying{{3, 3}, true}));
  EXPECT_THAT(MovesOf({{5, 6}, {1, 2}}, {}, true), UnorderedElementsAre(Laying{{5, 6}, true}));
  // Without `opens`, each tile of the hand may start the chain.
  EXPECT_EQ(MovesOf({{5, 6}, {1, 2}}, {}).size(), 2u);
}

TEST(DominoRules, AreNotedAtTablesAsOthersKnowThem) {
  EXPECT_EQ(rules::Notes::Of("dominoes", "mode", Offered().Options[0].Names[1]), "TwoVsTwo");
  EXPECT_EQ(rules::Notes::Of("dominoes", "points", "50"), "50");
}

}  // namespace
