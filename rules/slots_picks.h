#pragma once
#include "rules/slots.h"

namespace rules::slots {

// A picking game: on each level some boxes may be opened, then the next level follows. What lies where is settled
// before the first is touched.
struct PickingGame {
  struct Pick {
    int32_t Level = 0, Box = 0;  // from 1
    FIELDS(Level, Box)
    bool operator==(const Pick&) const = default;
  };
  std::vector<std::vector<int32_t>> Boxes;  // by level: their worth in bets of one line
  int32_t Each = 0;                         // boxes to open on a level
  std::vector<Pick> Opened;
  FIELDS(Boxes, Each, Opened)

  static PickingGame Deal(const Machine& machine, Chance& chance);

  int Level() const { return 1 + int(Opened.size()) / Each; }  // the one being played
  bool IsOver() const { return Level() > int(Boxes.size()); }
  // Whether it may be opened now, or has been before.
  bool CanOpen(const Pick& pick) const;
  bool IsOpen(const Pick& pick) const;
  int Worth(const Pick& pick) const { return Boxes[size_t(pick.Level - 1)][size_t(pick.Box - 1)]; }
};

}  // namespace rules::slots
