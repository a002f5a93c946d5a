#pragma once
#include <array>

#include "localportal/klavion/machines.h"
#include "localportal/portal.h"
#include "rules/slots_jackpots.h"

namespace localportal {

class Database;

// What each player has at each machine. It waits for them for as long as it takes.
class Slots {
 public:
  static constexpr std::array<int64_t, 10> LineBets = {1, 2, 5, 10, 20, 50, 100, 200, 500, 1000};

  explicit Slots(Portal& portal);

  rules::Chance Seeds;  // a test may set it

  struct Bet {  // on a line; the last one that was made there
    int64_t Line = LineBets[2];
    FIELDS(Line)
  };
  using Series = rules::slots::Series;
  using Jackpots = rules::slots::Jackpots;
  Series SeriesOf(int64_t account, int machine);
  Jackpots JackpotsOf(int64_t account, int machine);
  Bet BetOf(int64_t account, int machine);
  void Keep(int64_t account, int machine, const Series& series) { Write(account, machine, "series", series); }
  void Keep(int64_t account, int machine, const Jackpots& jackpots) { Write(account, machine, "jackpots", jackpots); }
  void Keep(int64_t account, int machine, const Bet& bet) { Write(account, machine, "bet", bet); }

 private:
  std::string Read(int64_t account, int machine, const std::string& what);
  template <class State>
  void Write(int64_t account, int machine, const std::string& what, const State& state) {
    Write(account, machine, what, rules::ToJson(state));
  }
  void Write(int64_t account, int machine, const std::string& what, const std::string& state);

  Database& m_database;
};

}  // namespace localportal
