#pragma once
#include "localportal/klavion/klavion.h"
#include "localportal/klavion/machines.h"

namespace localportal {

// The missions of the day: a machine, a wheel, another machine, and a chest. Each step opens the next one.
class SlotsMissions {
 public:
  explicit SlotsMissions(Portal& portal);

  // The player's map, as the lobby shows it.
  Klavion::Json Tell(const Account& who);
  // How far the goals of a step are, or after one more spin; none if it isn't open, or is played elsewhere.
  Klavion::Json Goals(const Account& who, const SlotMachine& machine, int64_t item);
  Klavion::Json Count(const Account& who, const SlotMachine& machine, int64_t item, int64_t won);
  // Turns the wheel or opens the chest. Again, it pays nothing and tells the same.
  Klavion::Json Play(const Account& who, int64_t item);

  static std::vector<const SlotMachine*> Machines();  // of today

 private:
  struct State {
    int64_t Day = 0;
    int32_t Step = 0, Spins = 0, Wins = 0;  // the open step, and what was reached there
    int64_t Won = 0;
    std::map<std::string, std::string> Prizes;  // by step: what it has answered
    FIELDS(Day, Step, Spins, Wins, Won, Prizes)
  };
  State Of(const Account& who);
  void Keep(const Account& who, const State& state);
  Klavion::Json GoalsOf(const Account& who, const State& state) const;
  bool IsOpen(const State& state, const SlotMachine& machine, int64_t item) const;

  Portal& m_portal;
  Database& m_database;
};

}  // namespace localportal
