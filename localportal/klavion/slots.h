#pragma once
#include "localportal/klavion/machines.h"
#include "localportal/portal.h"
#include "rules/chance.h"

namespace localportal {

class Database;

// Spins: stake and win go in one transaction, and free spins wait for their player for as long as it takes.
class Slots {
 public:
  explicit Slots(Portal& portal);

  rules::Chance Seeds;  // a test may set it

  struct Series {  // of free spins
    int64_t Left = 0, LineBet = 0, Won = 0;
  };
  Series SeriesOf(int64_t account, int machine);
  void Keep(int64_t account, int machine, const Series& series);

 private:
  Database& m_database;
};

}  // namespace localportal
