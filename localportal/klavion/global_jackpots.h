#pragma once
#include "engine/owner.h"
#include "localportal/klavion/klavion.h"
#include "rules/chance.h"

namespace localportal {

// The three jackpots for which all players play, at every machine. They grow by the minute; whoever stakes more wins
// them more often.
class GlobalJackpots : public engine::Owner {
 public:
  explicit GlobalJackpots(Portal& portal);
  ~GlobalJackpots() { EndLife(); }

  Klavion::Json Tell(const Account& who);
  // What a stake wins of them, told beside the jackpots that were won; 0 for nearly all.
  int64_t Play(const Account& who, int64_t stake, Klavion::Json& answer);

  // For tests: the next stake wins this one, from 1. Somebody wins it.
  int WinsNext = 0;
  void LetWin(int ordinal, const Account& who);

 private:
  void AddWinsBefore();
  int64_t ChipsIn(int ordinal);
  Klavion::Json TellOne(int ordinal, const Account& who);
  engine::Routine OthersWin();

  Portal& m_portal;
  Database& m_database;
  rules::Chance m_chance;
};

}  // namespace localportal
