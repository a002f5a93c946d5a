#pragma once
#include "localportal/accounts/accounts.h"

namespace localportal {

// The bonus that a timer gives at the slots, every four hours; the first one waits for the newcomer.
class SlotsTimer {
 public:
  static constexpr int64_t Pause = 4 * 3600;

  explicit SlotsTimer(Portal& portal);

  // None if the clock was ahead when it was collected.
  int64_t SecondsLeft(int64_t account);
  void Begin(int64_t account);

 private:
  Database& m_database;
};

}  // namespace localportal
