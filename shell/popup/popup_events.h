#pragma once
#include <string>

#include "core/described.h"
#include "shell/callback.h"

namespace shell {

// When the app may be rated. The names go to the rating screen and to the statistics.
enum class RateUpDecissionPoints {
  Undefined = 0,
  AfterPayment = 1,
  On_Bingo_PrizeWon_Bingo = 2,
  On_Game_Player_Win = 3
};

namespace PopupEvents {

// On the UI bus: the player may be asked for a rating of the app.
struct OnShowRateAppPopup {
  RateUpDecissionPoints decissionPoint = RateUpDecissionPoints::Undefined;
  Callback<> ratedUp;
  Callback<bool> isAvaliableCallback;  // not called if there is nothing to rate for
  FIELDS(decissionPoint)
};

}  // namespace PopupEvents

}  // namespace shell
