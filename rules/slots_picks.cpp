#include "rules/slots_picks.h"

#include <algorithm>

namespace rules::slots {

PickingGame PickingGame::Deal(const Machine& machine, Chance& chance) {
  PickingGame game{.Boxes = {}, .Each = machine.PicksEach, .Opened = {}};
  for (const auto& level : machine.Picks) chance.Shuffle(game.Boxes.emplace_back(level.begin(), level.end()));
  return game;
}

bool PickingGame::IsOpen(const Pick& pick) const { return std::ranges::count(Opened, pick); }

bool PickingGame::CanOpen(const Pick& pick) const {
  return !IsOver() && pick.Level == Level() && pick.Box >= 1 && pick.Box <= int(Boxes[size_t(pick.Level - 1)].size()) &&
         !IsOpen(pick);
}

}  // namespace rules::slots
