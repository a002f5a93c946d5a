#pragma once
#include <chrono>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/described.h"
#include "shell/portal_events.h"
#include "shell/texts/mobile_localization.h"

namespace quillongames::api::liveops {
class OpenGame;
}

// On the UI bus: what games, bonus screens and the portal's bars tell one another.
namespace portal {

// Known to the shared screens as well.
using shell::OnDailyBonusCollected;
using shell::OnHourlyBonusCollectedFinished;
using shell::OnIAPProcessCancelled;
using shell::OnIAPResult;
using shell::OnLanguageChanged;
using shell::OnSessionFinished;

// Changes the chips that the player sees: `Purse` keeps them, the bar counts; only `TrueBalance` corrects them
// silently. A win is sent as a negative delta:
//   Get<UiBus>().Send(OnBalanceUpdated{.Balance = -500, .IsDelta = true});  // 500 chips more
struct OnBalanceUpdated {
  int64_t Balance = 0;  // the new balance, or what is taken from it
  bool IsDelta = false;
  float AnimDuration = 1;  // seconds; the number counts so long
  float AnimInitialDelay = 0;
  bool UseTravellingChips = false;  // chips fly to the balance
  FIELDS(Balance, IsDelta, AnimDuration, AnimInitialDelay, UseTravellingChips)
};
struct OnExperienceUpdated {
  int32_t Level = 0;
  float NormalizedProgress = 0;  // towards the next level, 0 to 1
  int32_t SecondaryLevel = 0;
  FIELDS(Level, NormalizedProgress, SecondaryLevel)
};
struct JackpotData {
  std::string Name;
  int64_t Amount = 0;
  FIELDS(Name, Amount)
};
struct OnJackpotUpdated {
  std::vector<JackpotData> Jackpots;
  FIELDS(Jackpots)
};
struct OnSlotsOfferTold {  // a button opens it, for so long
  bool IsThere = false;
  int32_t Seconds = 0;  // 0 if it has no end
  FIELDS(IsThere, Seconds)
};
struct OnSlotsChestTold {  // the player's own jackpot; a touch buys it when it is full
  bool IsThere = false;
  int64_t Chips = 0;
  bool IsFull = false;
  FIELDS(IsThere, Chips, IsFull)
};
struct OnAnimationJackpotUpdated {};  // the top bar shows the next one

// A game's names for itself. Table games use their own in lower case: "tute".
struct GameIds {
  static constexpr const char *Slots = "SLOTS", *SlotsMachine = "SLOTS_MACHINE", *Bingo = "BINGO",
                              *VideoBingoMachine = "VIDEOBINGO_MACHINE", *Blackjack = "BLACKJACK", *Bazaar = "BAZAAR";
};
struct OnGameReady {  // its scene stands
  std::string GameId;
  FIELDS(GameId)
};
using core::OnGameExited;  // and is gone
struct OnHideHUD {         // down to the handle, or back
  bool hide = false;
  bool persistent = true;
  FIELDS(hide, persistent)
};
struct OnHUDProfileVisibility {
  bool alwaysVisible = false;  // also while the bar is down to its handle
  FIELDS(alwaysVisible)
};
struct OnHUDButtonTouched {
  std::string ButtonId;  // the button's name
  FIELDS(ButtonId)
};
struct OnHomeClicked {  // the top bar's button, or the device's back key
  bool AskConfirmation = true;
  FIELDS(AskConfirmation)
};
struct OnSettingsClicked {  // the game shows its own settings
  std::shared_ptr<const quillongames::api::liveops::OpenGame> Game;
};
struct OnRateAppFinished {};
struct OnBingoUserDataReady {
  int32_t Level = 0;  // that the account has reached in bingo
  FIELDS(Level)
};

// Purchases and bonuses.
struct OnIAPRewardCollected {};
struct OnHourlyBonusUpdated {
  int64_t remaining = 0;  // seconds
  FIELDS(remaining)
};
struct OnSlotsHourlyBonusCollected {};
struct OnProgressiveDailyBonusCollected {};
struct OnVideoWatched {
  int32_t PendingAds = 0;  // videos that still pay
  std::chrono::seconds TimeSpan{};
  FIELDS(PendingAds)
};

}  // namespace portal
