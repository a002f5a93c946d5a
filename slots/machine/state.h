#pragma once
#include <algorithm>
#include <vector>

#include "slots/platform/calls.h"

namespace slots {

// A machine as its player knows it, without a screen: what the next touch asks for, and what has come of it.
struct State {
  int32_t Id = 0, Lines = 0;
  std::optional<int64_t> Mission;  // the step that it is played for
  int64_t Chips = 0;
  std::vector<int64_t> Bets = {1, 2, 5, 10, 20, 50, 100};  // of one line, ascending: what the platform allows
  int64_t Highest = 0;                                     // balance that was seen here
  int64_t LineBet = 0;
  int32_t FreeSpins = 0, FreeSpinsDone = 0;  // owed, and played in this series
  int64_t SeriesBet = 0, SeriesWon = 0;
  bool HasPicks = false;  // a picking game was won, and isn't over
  std::vector<JackpotsDataEntry> Jackpots;

  // The platform is always right.
  void Take(const GetSlotMachineInfo::Answer& told) {
    Lines = told.MaxPaylines;
    SetChips(told.CurrentBalance);
    FreeSpins = told.FreeSpinsRemaining;
    FreeSpinsDone = told.FreeSpinsPlayed;
    SeriesBet = told.FreeSpinsRemainingBetAmount;
    SeriesWon = told.FreeSpinsRemainingTotalWinAmount;
    Jackpots = told.JackpotsData;
    if (!LineBet) LineBet = Offered()[std::min(size_t(std::max(0, told.DefaultBetAmountIndex)), Offered().size() - 1)];
  }
  // The bets that the highest balance could pay. Losing chips takes none away.
  std::vector<int64_t> Offered() const {
    const auto end = std::ranges::find_if(Bets, [this](int64_t bet) { return bet * Lines > Highest; });
    return end == Bets.begin() ? std::vector{Bets.empty() ? 1 : Bets.front()} : std::vector(Bets.begin(), end);
  }
  // The next of the offered bets, or the one before; beyond the last lies the first.
  void Bet(int by) {
    const auto offered = Offered();
    const int64_t count = int64_t(offered.size());
    const auto at = std::ranges::lower_bound(offered, LineBet) - offered.begin();
    LineBet = offered[size_t(((at + by) % count + count) % count)];
  }
  // The whole bet, if it is offered; else nothing changes.
  bool BetAll(int64_t stake) {
    const auto offered = Offered();
    const auto found = std::ranges::find_if(offered, [&](int64_t bet) { return bet * Lines == stake; });
    if (found != offered.end()) LineBet = *found;
    return found != offered.end();
  }

  SpinSlot Next() const {
    return {.spinType = FreeSpins ? SpinSlot::Free : SpinSlot::Paid,
            .lines = Lines,
            .id = Id,
            .amount = FreeSpins ? SeriesBet : LineBet,
            .EventItemId = Mission};
  }
  static int64_t StakeOf(const SpinSlot& spin) {
    return spin.spinType == SpinSlot::Paid ? spin.amount * spin.lines : 0;
  }
  void Take(const SpinSlot& spin, const SpinSlot::Answer& told) {
    SetChips(told.CurrentBalance);
    if (spin.spinType == SpinSlot::Free) {
      --FreeSpins;
      ++FreeSpinsDone;
      SeriesWon += told.TotalWinAmount;
    } else if (told.FreeSpinsWon) {
      SeriesBet = spin.amount;
      SeriesWon = told.TotalWinAmount;  // what brings a series counts with it
      FreeSpinsDone = 0;
    }
    FreeSpins += told.FreeSpinsWon;
    HasPicks |= told.IsBonusRoundWon;
    if (!told.JackpotsData.empty()) Jackpots = told.JackpotsData;
  }
  void Take(const ProcessBonusLevelSelection::Answer& told) {
    HasPicks = !told.IsGameCompleted;
    if (!told.IsGameCompleted) return;
    SetChips(told.UpdatedBalance);
    SeriesWon += told.AmountAddedToBalance;
  }

 private:
  void SetChips(int64_t chips) {
    Chips = chips;
    Highest = std::max(Highest, chips);
  }
};

// The picking game: what lies open, and what may be touched.
struct Picks {
  struct Chest {
    int64_t Value = -1;     // in bets of one line; -1 is closed
    bool IsMissed = false;  // opened at the end, when nobody had chosen it
    FIELDS(Value, IsMissed)
    bool operator==(const Chest&) const = default;
  };
  static constexpr size_t Usual = 10;  // chests, where the platform doesn't tell
  int32_t Id = 0;
  std::vector<StartBonusGame::Answer::Level> Levels;
  int32_t Level = 1, Left = 0;
  int64_t Won = 0;      // in bets of one line
  int64_t LineBet = 1;  // with which it was won
  std::vector<Chest> Chests;

  void Take(const StartBonusGame::Answer& told) {
    Id = told.BonusGameId;
    Levels = told.LevelsInfo;
    Won = 0;
    std::ranges::sort(Levels, {}, &StartBonusGame::Answer::Level::Ordinal);
    // One that was left goes on where it stood.
    const auto open = std::ranges::find_if(Levels, [](const auto& level) { return level.AllowedSelections > 0; });
    Begin(open == Levels.end() ? 1 : open->Ordinal);
  }
  // Closes all that lies open, for the level of that number.
  void Begin(int32_t level) {
    Level = level;
    const auto found = std::ranges::find(Levels, level, &StartBonusGame::Answer::Level::Ordinal);
    Left = found == Levels.end() ? 1 : found->AllowedSelections;
    Chests.assign(found == Levels.end() ? Usual : size_t(std::clamp(found->PossibleSelections, 0, 20)), {});
  }
  bool MayOpen(int32_t ordinal) const {
    return ordinal >= 1 && size_t(ordinal) <= Chests.size() && Chests[size_t(ordinal) - 1].Value < 0;
  }
  void Take(int32_t ordinal, const ProcessBonusLevelSelection::Answer& told) {
    if (MayOpen(ordinal)) Chests[size_t(ordinal) - 1] = {told.SelectionWinValue, false};
    const bool isLevelOver = told.MoveToNextLevel || told.IsGameCompleted;
    // Those that it names were opened before; if it names all while picks are left, it only tells what they hold.
    if (isLevelOver || told.LevelPossibleSelections.size() < Chests.size())
      for (const auto& [number, type, value] : told.LevelPossibleSelections)
        if (MayOpen(number)) Chests[size_t(number) - 1] = {value, isLevelOver};
    Left = told.RemainingSelections;
    Won = told.TotalWinValue;
    if (told.LineBetAmount > 0) LineBet = told.LineBetAmount;
  }
};

}  // namespace slots
