#pragma once
#include "localportal/accounts/accounts.h"
#include "localportal/klavion/machines.h"
#include "rules/slots_picks.h"

namespace localportal {

// Picking games that players have won at machines. Each waits to be played, and pays at its end.
class Picks {
 public:
  explicit Picks(Portal& portal);

  void Add(const Account& who, const SlotMachine& machine, int64_t lineBet, rules::Chance& chance);
  bool AreOpen(const Account& who, const SlotMachine& machine) { return Oldest(who, machine).has_value(); }

  struct Game {
    int64_t Id = 0, LineBet = 0;
    rules::slots::PickingGame Boxes;
  };
  std::optional<Game> Oldest(const Account& who, const SlotMachine& machine);  // that is open
  std::optional<Game> WithId(const Account& who, int64_t id);                  // also the one played last
  void Keep(const Game& game);

 private:
  Database& m_database;
};

}  // namespace localportal
