#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/web.h"

// What a slot game asks of the platform. Each call is its path, its fields in order, and what answers it. Session,
// version and repetition are the platform's business.
namespace slots {

// What a machine is, and what its player has there.
struct GetSlotMachineInfo {
  static constexpr const char* Path = "/SlotServer/GetSlotMachineInfo/";
  int32_t id = 0;
  engine::WebPairs Fields() const { return {{"id", std::to_string(id)}, {"EventItemId", "null"}}; }

  struct Answer {
    struct Cell {
      int32_t Column = 0, Row = 0;  // from 1
      FIELDS(Column, Row)
    };
    struct Line {
      int32_t Ordinal = 0;
      std::vector<Cell> Coordinates;
      FIELDS(Ordinal, Coordinates)
    };
    std::string SlotMachineName;
    int64_t CurrentBalance = 0;
    int32_t MaxPaylines = 0;
    std::vector<Line> PayLines;
    std::vector<std::vector<int32_t>> ReelSymbols;  // their strips
    int32_t FreeSpinsRemaining = 0;
    int64_t FreeSpinsRemainingTotalWinAmount = 0, FreeSpinsRemainingBetAmount = 0;  // the bet of one line
    FIELDS(SlotMachineName, CurrentBalance, MaxPaylines, PayLines, ReelSymbols, FreeSpinsRemaining,
           FreeSpinsRemainingTotalWinAmount, FreeSpinsRemainingBetAmount)
  };
};

struct SpinSlot {
  enum Kind { Paid = 1, Free = 2 };
  static constexpr const char* Path = "/SlotServer/SpinSlot/";
  static constexpr const char* Jackpots[] = {"58573", "58720", "58728"};
  int32_t spinType = Paid, lines = 0, id = 0;
  int64_t amount = 0;  // the bet of one line
  engine::WebPairs Fields() const {
    engine::WebPairs fields{{"spinType", std::to_string(spinType)}, {"lines", std::to_string(lines)}};
    for (const char* jackpot : Jackpots) fields.emplace_back("jackpotIds", jackpot);
    fields.insert(fields.end(), {{"id", std::to_string(id)},
                                 {"amount", std::to_string(amount)},
                                 {"lines", std::to_string(lines)},
                                 {"EventItemId", "null"}});
    return fields;
  }

  struct Answer {
    struct Cell {
      int32_t Row = 0, Reel = 0;  // from 0
      FIELDS(Row, Reel)
    };
    struct Line {
      int32_t LineID = 0;
      int64_t WinAmount = 0;
      std::vector<Cell> WinningSymbolsIndices;
      FIELDS(LineID, WinAmount, WinningSymbolsIndices)
    };
    struct BuildUp {
      int32_t ReelIndex = 0;
      bool DoWinChanceAnimation = false;
      FIELDS(ReelIndex, DoWinChanceAnimation)
    };
    struct Wheel {
      std::vector<int64_t> AvailableValues;
      int32_t SelectedIndex = 0;
      int64_t BetMultiplier = 0, WheelPrize = 0;
      FIELDS(AvailableValues, SelectedIndex, BetMultiplier, WheelPrize)
    };
    std::vector<int32_t> ResultMatrix;  // row by row
    std::vector<Line> LineWins;
    std::vector<BuildUp> ReelsBuildupData;
    int64_t TotalWinAmount = 0, CurrentBalance = 0;
    int32_t FreeSpinsWon = 0;
    bool IsBigWin = false, IsMegaWin = false;
    std::optional<Wheel> WheelOfFortuneResponse;
    FIELDS(ResultMatrix, LineWins, ReelsBuildupData, TotalWinAmount, CurrentBalance, FreeSpinsWon, IsBigWin, IsMegaWin,
           WheelOfFortuneResponse)
  };
};

}  // namespace slots
