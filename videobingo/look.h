#pragma once
#include <map>
#include <string>

#include "core/described.h"

namespace videobingo {

// What makes one machine differ from another: the file "machine.json" in its bundle. What that leaves out is as here.
struct Look {
  std::string id;  // the portal's name for it
  double ballSeconds = 0.33, turboSeconds = 0.1;
  double prizeDelay = 0.5, prizeSeconds = 1.2;  // before a pattern's sum appears, and for how long it shines
  double shareOfChips = 0.02;                   // that the first bet is
  int32_t revealSteps = 3;                      // of a ball that may bring a bingo; 0 shows it at once
  double revealSeconds = 0.7;                   // from one step to the next
  bool areLuckyBallsWild = true;                // they are bought like others, and only then get their number
  bool buysByItself = false;
  bool areRecordsDragged = false;             // out of their sleeves; else a touch is enough
  std::map<std::string, std::string> colors;  // by pattern
  FIELDS(id, ballSeconds, turboSeconds, prizeDelay, prizeSeconds, shareOfChips, revealSteps, revealSeconds,
         areLuckyBallsWild, buysByItself, areRecordsDragged, colors)
};

}  // namespace videobingo
