#include "slots/machine/small_machines.h"

#include <gmock/gmock.h>

using slots::SmallMachines;
using testing::ElementsAre, testing::IsEmpty;

namespace {

std::vector<std::vector<SmallMachines::Machine>> Rows(const std::vector<std::vector<int>>& told) {
  std::vector<std::vector<SmallMachines::Machine>> rows;
  for (const auto& ids : told) {
    auto& row = rows.emplace_back();
    for (const int id : ids) row.push_back({.GameId = id});
  }
  return rows;
}
std::vector<int> MachinesIn(const SmallMachines& small) {
  std::vector<int> playing;
  for (const auto& place : small.Places()) playing.push_back(place.Chosen);
  return playing;
}

}  // namespace

TEST(SmallMachines, AreAsManyAsFitAndNoneTwice) {
  const auto without = [](int large) {
    return [large](const SmallMachines::Machine& machine) { return machine.GameId != large; };
  };
  struct Case {
    std::vector<std::vector<int>> Told;
    int Large;
    std::vector<int> Play;
  };
  for (const auto& [told, large, play] : std::initializer_list<Case>{
           {{{13}, {21}, {34}}, 13, {21, 34}},  // the large one's list has nothing left
           {{{13}, {21}, {34}}, 34, {13, 21}},  // there is room for two
           {{{13, 21, 34}, {13, 21, 34}}, 21, {13, 34}},
           {{{21}, {21}}, 13, {21, -1}},
           {{{13}}, 13, {}},
       }) {
    SmallMachines small;
    small.List(Rows(told), without(large));
    small.Fill();
    EXPECT_EQ(MachinesIn(small), play);
  }
}

TEST(SmallMachines, GoOnWhenMoreAreListed) {
  const auto all = [](const auto&) { return true; };
  SmallMachines small;
  small.List(Rows({{1, 2, 3}, {1, 2, 3}}), all);
  small.Fill();
  small.Choose(0, 2);
  EXPECT_THAT(MachinesIn(small), ElementsAre(1, 2)) << "it plays there";
  small.Choose(0, 3);
  EXPECT_THAT(MachinesIn(small), ElementsAre(3, 2));
  EXPECT_EQ(small.ChoiceAt(1).size(), 2u);
  small.List(Rows({{1, 2, 3, 4}, {1, 2, 4}}), all);
  EXPECT_THAT(MachinesIn(small), ElementsAre(3, 2));
  small.List(Rows({{4}}), all);
  EXPECT_THAT(MachinesIn(small), ElementsAre(-1));
  EXPECT_THAT(small.ChoiceAt(5), IsEmpty());
}
