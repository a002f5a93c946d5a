#pragma once
#include <algorithm>
#include <array>

#include "slots/platform/calls.h"

namespace slots {

// A machine as its player knows it, without a screen: what the next touch asks for, and what has come of it.
struct State {
  static constexpr std::array<int64_t, 7> LineBets = {1, 2, 5, 10, 20, 50, 100};

  int32_t Id = 0, Lines = 0;
  int64_t Chips = 0, LineBet = LineBets[0];
  int32_t FreeSpins = 0;  // owed
  int64_t SeriesBet = 0, SeriesWon = 0;

  // The platform is always right.
  void Take(const GetSlotMachineInfo::Answer& told) {
    Lines = told.MaxPaylines;
    Chips = told.CurrentBalance;
    FreeSpins = told.FreeSpinsRemaining;
    SeriesBet = told.FreeSpinsRemainingBetAmount;
    SeriesWon = told.FreeSpinsRemainingTotalWinAmount;
  }
  SpinSlot Next() const {
    return FreeSpins ? SpinSlot{.spinType = SpinSlot::Free, .lines = Lines, .id = Id, .amount = SeriesBet}
                     : SpinSlot{.spinType = SpinSlot::Paid, .lines = Lines, .id = Id, .amount = LineBet};
  }
  static int64_t StakeOf(const SpinSlot& spin) {
    return spin.spinType == SpinSlot::Paid ? spin.amount * spin.lines : 0;
  }
  void Take(const SpinSlot& spin, const SpinSlot::Answer& told) {
    Chips = told.CurrentBalance;
    if (spin.spinType == SpinSlot::Free) {
      --FreeSpins;
      SeriesWon += told.TotalWinAmount;
    } else if (told.FreeSpinsWon) {
      SeriesBet = spin.amount;
      SeriesWon = 0;
    }
    FreeSpins += told.FreeSpinsWon;
  }
  // The next or the last of the bets that are offered.
  void Bet(int by) {
    const auto at = std::find(LineBets.begin(), LineBets.end(), LineBet) - LineBets.begin();
    LineBet = LineBets[size_t(std::clamp<int64_t>(at + by, 0, int64_t(LineBets.size()) - 1))];
  }
  bool operator==(const State&) const = default;
};

}  // namespace slots
