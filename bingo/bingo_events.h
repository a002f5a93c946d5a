#pragma once
#include <cstdint>
#include <string>

#include "core/described.h"

// On bingo's bus: what the screens tell one another, and whoever takes down what players do. `source` is the control.
namespace bingo {

struct OnRoomsPopUpOpened {
  std::string source;
  FIELDS(source)
};
struct OnRoomsPopUpClosed {
  std::string source;
  FIELDS(source)
};
struct OnRoomsDrawn {};  // along, by a finger
struct OnRoomOpened {
  std::string source;
  FIELDS(source)
};
struct OnRoomClosed {
  std::string source;
  FIELDS(source)
};
struct OnManuallyPurchased {
  std::string source;
  int cards = 0;
  int64_t price = 0, total = 0;  // of a card, of all
  FIELDS(source, cards, price, total)
};
struct OnBingoTutorialStarted {
  std::string source;
  FIELDS(source)
};
struct OnBingoTutorialSkipped {
  std::string source;
  FIELDS(source)
};
struct OnBingoTutorialEnded {
  std::string source;
  FIELDS(source)
};
struct OnBingoTutorialLeadsOn {};  // to the player's own cards: nothing may lie over them

// A star has reached the level's bar.
struct OnPointsGained {
  int points = 0;
  FIELDS(points)
};

}  // namespace bingo
