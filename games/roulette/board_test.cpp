#include "roulette/board.h"

#include <gmock/gmock.h>

namespace {

using roulette::SpotsAt;
using rules::roulette::Kind, rules::roulette::SpotOn, rules::roulette::Spots;
using Numbers = std::vector<int>;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(RouletteBoard, AChipLiesWhereATouchMeansItsPlace) {
  for (int spot = 0; spot < int(Spots().size()); ++spot)
    EXPECT_THAT(SpotsAt(roulette::PlaceOf(spot), false), ElementsAre(spot))
        << testing::PrintToString(Spots()[size_t(spot)].Numbers);
}

TEST(RouletteBoard, BordersMeanTheirNeighbours) {
  // Number 11 has its middle at 450, 166; cells are 100 by 108.
  const std::vector<std::pair<roulette::Point, Numbers>> touches = {
      {{450, 166}, {11}},
      {{498, 166}, {11, 14}},
      {{498, 114}, {11, 12, 14, 15}},
      {{450, 114}, {11, 12}},
      {{102, 166}, {0, 2}},
      {{90, 166}, {0, 2}},
      {{50, 20}, {0}},
      {{106, 114}, {2, 3}},
      {{250, 325}, {4, 5, 6}},
      {{250, 340}, {4, 5, 6}},
      {{299, 326}, {4, 5, 6, 7, 8, 9}},
      {{102, 8}, {0, 3}},
  };
  for (const auto& [at, numbers] : touches)
    EXPECT_THAT(SpotsAt(at, false), ElementsAre(SpotOn(numbers))) << at.X << ", " << at.Y;
  EXPECT_THAT(SpotsAt({250, 325}, true), ElementsAre(4)) << "no streets while the racetrack is open";
  EXPECT_THAT(SpotsAt({1399, 100}, false), IsEmpty());
  EXPECT_THAT(SpotsAt({50, 400}, false), IsEmpty());
}

TEST(RouletteBoard, TheRacetrackMeansNeighboursOnTheWheel) {
  for (int number = 0; number < rules::roulette::Pockets; ++number)
    EXPECT_EQ(SpotsAt(roulette::OnTrack(number).Middle(), true), rules::roulette::Neighbours(number)) << number;
  EXPECT_EQ(SpotsAt({400, 418}, true), rules::roulette::Tier());
  EXPECT_EQ(SpotsAt({1000, 418}, true), rules::roulette::Voisins());
  // Exactly above and below the middle of an end
  for (const double y : {342.0, 494.0})
    for (const double x : {82.0, 1318.0}) EXPECT_EQ(SpotsAt({x, y}, true).size(), 5u);
}

}  // namespace
