#pragma once
#include <string>

#include "core/described.h"

// On bingo's bus: what can be seen of a match, for whoever speaks, sounds or tracks.
namespace bingo {

struct OnGameStarted {  // with cards of mine; also when I come back into it
  std::string matchId;
  FIELDS(matchId)
};
struct OnGameEnded {};
struct OnBallShown {
  int number = 0;
  bool isSpoken = false;  // not to those who only watch, nor where balls come too quickly
  FIELDS(number, isSpoken)
};
struct OnNumberMarked {
  int number = 0;
  bool hasTreasure = false;  // a star or a gem lay on it
  FIELDS(number, hasTreasure)
};
// A card of mine is one number short.
struct OnCardTensionShown {};
struct OnCardTensionHidden {};
struct OnWin {
  std::string prize;                       // "LINE", "DOUBLE_LINES", "BINGO" or "SUPER_BINGO"
  bool isMine = false, isWatched = false;  // no card of mine plays
  FIELDS(prize, isMine, isWatched)
};
struct OnExtraBallOffered {};
// An extra ball is about to be opened, and then lies open.
struct OnExtraBallShaken {};
struct OnExtraBallOpened {
  int number = 0;
  bool isWon = false;
  FIELDS(number, isWon)
};
// A token has reached its counter.
struct OnGemsGained {
  std::string color;  // "blue", "green" or "red"
  int count = 0;
  FIELDS(color, count)
};

}  // namespace bingo
