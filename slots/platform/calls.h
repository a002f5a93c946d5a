#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/described.h"
#include "slots/platform/session.h"

// What a slot machine asks of the platform. Each call is its path, its fields in order, and what answers it. Cells
// count from the top left.
namespace slots {

// A jackpot of the player's at a machine, as it stands after what it is told with.
struct JackpotsDataEntry {
  std::string JackpotName;  // "Mini"
  int64_t JackpotCurrentCount = 0, JackpotRequiredcollectables = 0;
  int64_t JackpotCurrentReward = 0;  // what lies in it, or what it has just paid
  bool IsJackpotReleased = false;
  int64_t CollectablesWon = 0;  // by this spin
  int64_t ResetAmount = 0;      // what stays in it after it has paid
  int64_t MinBet = 0;           // the least whole stake that unlocks it
  FIELDS(JackpotName, JackpotCurrentCount, JackpotRequiredcollectables, JackpotCurrentReward, IsJackpotReleased,
         CollectablesWon, ResetAmount, MinBet)
};
struct SymbolsChangedEntry {
  int32_t oldSymbol = 0, newSymbol = 0;
  FIELDS(oldSymbol, newSymbol)
};
struct MissionProgress {
  int32_t MissionId = 0, MissionType = 0;
  double GoalValue = 0, Value = 0;
  std::string TextTitle;
  FIELDS(MissionId, MissionType, GoalValue, Value, TextTitle)
};

// One of the jackpots for which all players play.
struct GlobalJackpot {
  struct Winner {
    std::string Name;
    int64_t WinAmount = 0;
    std::string PictureUrl;
    FIELDS(Name, WinAmount, PictureUrl)
  };
  struct Win {
    std::string WinnerName;
    bool IsWinnerCurrentUser = false;
    FIELDS(WinnerName, IsWinnerCurrentUser)
  };
  int32_t Ordinal = 0;
  int64_t CurrentAmount = 0;
  int32_t JackpotInstanceId = 0, JackpotConfigId = 0;
  std::optional<Win> WinData;
  bool IsJackpotHot = false;
  std::string DisplayName;
  std::vector<Winner> LastWinners;
  int32_t JackpotInitPercentage = 0;
  FIELDS(Ordinal, CurrentAmount, JackpotInstanceId, JackpotConfigId, WinData, IsJackpotHot, DisplayName, LastWinners,
         JackpotInitPercentage)
};

// What a machine is, and what its player has there.
struct GetSlotMachineInfo {
  static constexpr const char* Path = "/SlotServer/GetSlotMachineInfo/";
  int32_t id = 0;
  std::optional<int64_t> EventItemId;  // the mission that it is played for
  engine::WebPairs Fields(const Session& who) const {
    return who.And({{"id", std::to_string(id)}, {"EventItemId", EventItemId ? std::to_string(*EventItemId) : "null"}});
  }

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
    int32_t GameId = 0;
    std::string SlotMachineName;
    int64_t CurrentBalance = 0;
    int32_t MaxPaylines = 0, SymbolCount = 0;
    int32_t WindOrdinal = 0, ScatterOrdinal = 0, BonusOrdinal = 0, JackpotOrdinal = 0;  // symbols: wild, and so on
    int32_t DefaultBetAmountIndex = 0;
    std::vector<Line> PayLines;
    std::vector<std::vector<int32_t>> ReelSymbols;    // the strips of the next spin
    std::vector<SymbolsChangedEntry> SymbolsChanged;  // symbols that look like others as long as the series runs
    int32_t FreeSpinsRemaining = 0, FreeSpinsPlayed = 0;
    int32_t FreeSpinsRemainingBetLines = 0;
    int64_t FreeSpinsRemainingTotalWinAmount = 0, FreeSpinsRemainingBetAmount = 0;  // the bet of one line
    std::vector<JackpotsDataEntry> JackpotsData;
    // A gift of free spins waits here: a spin of the kind Given, at this bet, begins it.
    bool PlayDummySpin = false;
    int32_t DummySpinBetAmountIndex = 0;
    std::vector<MissionProgress> MissionData;
    FIELDS(GameId, SlotMachineName, CurrentBalance, MaxPaylines, SymbolCount, WindOrdinal, ScatterOrdinal, BonusOrdinal,
           JackpotOrdinal, DefaultBetAmountIndex, PayLines, ReelSymbols, SymbolsChanged, FreeSpinsRemaining,
           FreeSpinsPlayed, FreeSpinsRemainingBetLines, FreeSpinsRemainingTotalWinAmount, FreeSpinsRemainingBetAmount,
           JackpotsData, PlayDummySpin, DummySpinBetAmountIndex, MissionData)
  };
};

struct SpinSlot {
  enum Kind { Paid = 1, Free = 2, Given = 3 };
  static constexpr const char* Path = "/SlotServer/SpinSlot/";
  static constexpr const char* Jackpots[] = {"58573", "58720", "58728"};
  int32_t spinType = Paid, lines = 0, id = 0;
  int64_t amount = 0;  // the bet of one line
  std::optional<int64_t> EventItemId;
  int64_t activeGiftId = 0;  // of free spins; 0 if there is none
  engine::WebPairs Fields(const Session& who) const {
    auto fields = who.And({{"spinType", std::to_string(spinType)}, {"lines", std::to_string(lines)}});
    for (const char* jackpot : Jackpots) fields.emplace_back("jackpotIds", jackpot);
    fields.insert(fields.end(), {{"id", std::to_string(id)},
                                 {"amount", std::to_string(amount)},
                                 {"lines", std::to_string(lines)},
                                 {"EventItemId", EventItemId ? std::to_string(*EventItemId) : "null"}});
    if (activeGiftId) fields.emplace_back("activeGiftId", std::to_string(activeGiftId));
    return fields;
  }

  struct Answer {
    struct Cell {
      int32_t Row = 0, Reel = 0;  // from 0
      FIELDS(Row, Reel)
    };
    struct Line {
      int32_t LineID = 0;       // from 1
      int32_t WinningType = 0;  // others than 0 are no lines: such a win lies in its cells alone
      int64_t WinAmount = 0;
      std::vector<Cell> WinningSymbolsIndices;
      int32_t StreakCount = 0;
      FIELDS(LineID, WinningType, WinAmount, WinningSymbolsIndices, StreakCount)
    };
    struct BuildUp {
      int32_t ReelIndex = 0, WildSymbolCount = 0, ScatterSymbolCount = 0, BonusSymbolCount = 0;
      std::optional<std::vector<int32_t>> ReelSymbolTypes;  // none but 2: the whole reel is held
      bool DoWinChanceAnimation = false;                    // what stops here may complete something
      FIELDS(ReelIndex, WildSymbolCount, ScatterSymbolCount, BonusSymbolCount, ReelSymbolTypes, DoWinChanceAnimation)
    };
    struct Wheel {
      std::vector<int64_t> AvailableValues;
      int32_t SelectedIndex = 0, VisibleIndex = 0;
      std::vector<int32_t> AvailableTypes;
      int64_t BetMultiplier = 0, WheelPrize = 0, MultiplierFactor = 0;
      FIELDS(AvailableValues, SelectedIndex, VisibleIndex, AvailableTypes, BetMultiplier, WheelPrize, MultiplierFactor)
    };
    struct Modification {   // a cell that a wild turns into its like
      std::string GroupId;  // those of a group turn together
      int32_t ModifiedSymbolOrdinal = 0, ModifiedSymbolColumn = 0, ModifiedSymbolRow = 0;
      int32_t WildSymbolOrdinal = 0, WildSymbolColumn = 0, WildSymbolRow = 0;
      FIELDS(GroupId, ModifiedSymbolOrdinal, ModifiedSymbolColumn, ModifiedSymbolRow, WildSymbolOrdinal,
             WildSymbolColumn, WildSymbolRow)
    };
    struct Expansion {  // a block of one symbol, which grows into one large one
      int32_t row = 0, column = 0, height = 0, symbol = 0, width = 0;
      FIELDS(row, column, height, symbol, width)
    };
    struct Grid {
      std::vector<std::vector<int32_t>> NextSpinReelSetSymbols;  // the strips change with the next spin
      std::vector<SymbolsChangedEntry> SymbolsChanged;           // after this spin, until the series ends
      std::vector<SymbolsChangedEntry> ReelsChangedSymbols,
          NextReelsChangedSymbols;  // on the strips: now, from the next spin
      std::vector<Expansion> ExpandSymbolImages;
      std::vector<Modification> ModifiedSymbols;
      FIELDS(NextSpinReelSetSymbols, SymbolsChanged, ReelsChangedSymbols, NextReelsChangedSymbols, ExpandSymbolImages,
             ModifiedSymbols)
    };
    std::vector<int32_t> ResultMatrix;  // row by row; a reel with fewer rows is left out where it has none
    std::vector<Line> LineWins;
    std::vector<BuildUp> ReelsBuildupData;
    int64_t TotalWinAmount = 0, CurrentBalance = 0;
    bool IsBonusRoundWon = false;  // StartBonusGame opens it
    int32_t FreeSpinsWon = 0;
    bool IsBigWin = false, IsMegaWin = false, Is5InRow = false, Is4InRow = false;
    std::optional<Wheel> WheelOfFortuneResponse;
    std::vector<JackpotsDataEntry> JackpotsData;
    std::vector<Grid> SlotGrids;  // the first one is the machine's

    double CurrentXP = -1;  // since the level was reached; below 0 if it isn't told
    double NewLevelNextLevelRequiredXP = 0;
    bool IsNewLevelReached = false;
    std::string NewLevelName;  // its number
    int64_t NewLevelReachedBonusAmount = 0, NewLevelGiftCoinsAmount = 0, NewLevelMaxBet = 0,
            NewLevelTimerBonusAmount = 0, NextLevelUpBonusAmount = 0;
    int32_t NewLevelDefaultBetIndex = 0;
    int32_t GamesOpenedId = 0;  // the machine that the new level has unlocked
    bool IsNewVIPLevelReached = false;
    int32_t NewVIPLevelOrdinal = 0;
    std::vector<MissionProgress> MissionData;
    std::vector<GlobalJackpot> GlobalJackpots;  // as they stand now; also one that this spin has won
    int64_t WonForAll() const {
      int64_t won = 0;
      for (const auto& jackpot : GlobalJackpots)
        if (jackpot.WinData && jackpot.WinData->IsWinnerCurrentUser) won += jackpot.CurrentAmount;
      return won;
    }
    FIELDS(ResultMatrix, LineWins, ReelsBuildupData, TotalWinAmount, CurrentBalance, IsBonusRoundWon, FreeSpinsWon,
           IsBigWin, IsMegaWin, Is5InRow, Is4InRow, WheelOfFortuneResponse, JackpotsData, SlotGrids, CurrentXP,
           NewLevelNextLevelRequiredXP, IsNewLevelReached, NewLevelName, NewLevelReachedBonusAmount,
           NewLevelGiftCoinsAmount, NewLevelMaxBet, NewLevelTimerBonusAmount, NextLevelUpBonusAmount,
           NewLevelDefaultBetIndex, GamesOpenedId, IsNewVIPLevelReached, NewVIPLevelOrdinal, MissionData,
           GlobalJackpots)
  };
};

// A map of missions: steps that open one after the other.
struct EventSet {
  struct Item {
    enum Kind { Machine = 1, Wheel = 2, Chest = 3 };
    enum States { Open = 1, Locked = 2, Done = 3 };
    int64_t EventItemId = 0;
    int32_t Type = 0, Ordinal = 0;
    int32_t State = 0;
    std::string Response;  // the ID of the machine that it is played on; of the last one, what all of it brings
    FIELDS(EventItemId, Type, Ordinal, State, Response)
  };
  struct Chest {
    int64_t WinAmount = 0, TreasureChestResponse = 0;
    std::string Title1, Title2;
    FIELDS(WinAmount, TreasureChestResponse, Title1, Title2)
  };
  int32_t EventSetId = 0;
  std::string Name, Description;
  int32_t MinutesToExpire = 0;
  std::string ImageBG, ImageLogo;
  bool IsEventCompleted = false;
  int64_t UpdatedBalance = 0;
  std::vector<Item> EventItems;
  std::optional<MissionProgress> NextMissionData;
  std::optional<Chest> NextTreasureChestItem;
  FIELDS(EventSetId, Name, Description, MinutesToExpire, ImageBG, ImageLogo, IsEventCompleted, UpdatedBalance,
         EventItems, NextMissionData, NextTreasureChestItem)
};
// Turns the wheel of a step, or opens its chest.
struct PlayEventItem {
  static constexpr const char* Path = "/SlotServer/PlayEventItem/";
  std::optional<int64_t> EventItemId;
  engine::WebPairs Fields(const Session& who) const {
    return who.And({{"EventItemId", EventItemId ? std::to_string(*EventItemId) : "null"}});
  }
  struct Answer {
    struct Prize {
      struct Wheel {
        std::vector<int64_t> AvailableValues;
        FIELDS(AvailableValues)
      };
      int64_t WinAmount = 0;
      Wheel WheelOfFortuneResponse;
      FIELDS(WinAmount, WheelOfFortuneResponse)
    };
    struct Item {
      int64_t EventItemId = 0;
      std::optional<Prize> Response;  // of the step that was played; the others tell what they do in the lobby
      FIELDS(EventItemId, Response)
    };
    int64_t UpdatedBalance = 0;
    std::vector<Item> EventItems;
    FIELDS(UpdatedBalance, EventItems)
  };
};

// Opens the picking game that a spin has won, or the one that is still open.
struct StartBonusGame {
  static constexpr const char* Path = "/BonusGame/StartBonusGame/";
  int32_t slotMachineId = 0;
  engine::WebPairs Fields(const Session& who) const {
    return who.And({{"slotMachineId", std::to_string(slotMachineId)}});
  }

  struct Answer {
    struct Level {
      int32_t Ordinal = 0, PossibleSelections = 0;
      int32_t AllowedSelections = 0;  // that are left: none on a level that was finished before
      FIELDS(Ordinal, PossibleSelections, AllowedSelections)
    };
    int32_t BonusGameId = 0;
    std::vector<Level> LevelsInfo;
    FIELDS(BonusGameId, LevelsInfo)
  };
};

// Opens one of its boxes. The same box again gets the same answer.
struct ProcessBonusLevelSelection {
  static constexpr const char* Path = "/BonusGame/ProcessBonusLevelSelection/?";
  static constexpr bool IsGet = true;
  int32_t activeBonusGameId = 0, levelOrdinal = 0, selectionOrdinal = 0;  // from 1
  engine::WebPairs Fields(const Session& who) const {
    return {{"ver", who.Version},
            {"sessionid", who.Id},
            {"activeBonusGameId", std::to_string(activeBonusGameId)},
            {"levelOrdinal", std::to_string(levelOrdinal)},
            {"selectionOrdinal", std::to_string(selectionOrdinal)}};
  }

  struct Answer {
    struct Selection {
      int32_t Ordinal = 0, SelectionType = 0;
      int64_t SelectionValue = 0;
      FIELDS(Ordinal, SelectionType, SelectionValue)
    };
    int32_t SelectionWinType = 0;
    int64_t SelectionWinValue = 0, TotalWinValue = 0, LineBetAmount = 0;  // values are in bets of one line
    int64_t AmountAddedToBalance = 0;                                     // at the end: all of it together
    bool IsGameCompleted = false, MoveToNextLevel = false;
    std::vector<Selection> LevelPossibleSelections;  // those that were opened; at the end of a level all
    int32_t RemainingSelections = 0;
    int64_t UpdatedBalance = 0, UpdatedXp = 0;
    FIELDS(SelectionWinType, SelectionWinValue, TotalWinValue, LineBetAmount, AmountAddedToBalance, IsGameCompleted,
           MoveToNextLevel, LevelPossibleSelections, RemainingSelections, UpdatedBalance, UpdatedXp)
  };
};

}  // namespace slots
