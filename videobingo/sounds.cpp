#include "videobingo/sounds.h"

#include <algorithm>
#include <iterator>

namespace videobingo {

const char* ClipOf(Heard what, int times) {
  static constexpr const char* notes[] = {"note1", "note2", "note3", "note4", "note5", "note6", "note7", "note8"};
  switch (what) {
    case Heard::Click:
      return "click";
    case Heard::Ball:
      return "peg";
    case Heard::Marked:
      return notes[std::clamp(times, 0, int(std::size(notes)) - 1)];
    case Heard::Chance:
      return "notice";
    case Heard::Star:
      return "chime";
    case Heard::BarIsFull:
      return "fanfare";
    case Heard::Prize:
      return "prize";
    case Heard::Turn:
      return "flip";
    case Heard::Choose:
      return "near";
    case Heard::Step:
      return "tick";
    case Heard::Shown:
      return "fanfare";
    case Heard::Collected:
      return "chip-shower";
    case Heard::Nothing:
      return "jingle-lose";
  }
  return "click";
}

}  // namespace videobingo
