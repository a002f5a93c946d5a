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

// On the UI bus: asks for one of the app's simple popups, from anywhere. There is one at a time: each new one takes
// the place of the last, with buttons of its own. Texts are keys; what is no key is shown as it is.
//   Get<UiBus>().Send(PopupEvents::OnShowErrorPopup{.tittle = "POPUP_ERROR_TITLE", .msg = "ERROR_OTHER",
//                                                   .buttonLabel = "CLOSE", .callback = {this, [this] { Retry(); }}});
namespace PopupEvents {

struct OnShowErrorPopup {
  std::string tittle, msg, buttonLabel;  // without a label the player cannot close it
  bool canClosePopup = false;            // it closes before the callback runs, not after
  Callback<> callback;
  FIELDS(tittle, msg, buttonLabel, canClosePopup)
};
struct OnShowDialogPopup {
  std::string tittle, msg;
  std::string acceptButtonLabel;  // only closes it, and is the one to press
  std::string cancelButtonLabel;  // runs the callback
  Callback<> callback;
  FIELDS(tittle, msg, acceptButtonLabel, cancelButtonLabel)
};
// Stays whatever is pressed.
struct OnShowCryticalPopup {
  std::string tittle, msg, buttonLabel;
  Callback<> callback;  // at each press
  FIELDS(tittle, msg, buttonLabel)
};
struct OnShowInputPopup {
  std::string tittle;
  std::string msg;  // the hint in the empty field
  std::string buttonLabel;
  int minCharacters = 0;
  bool showCloseButton = true;
  Callback<std::string> callback;  // gets the text
  FIELDS(tittle, msg, buttonLabel, minCharacters, showCloseButton)
};

struct OnShowRateAppPopup {
  RateUpDecissionPoints decissionPoint = RateUpDecissionPoints::Undefined;
  Callback<> ratedUp;
  Callback<bool> isAvaliableCallback;  // not called if there is nothing to rate for
  FIELDS(decissionPoint)
};

}  // namespace PopupEvents

}  // namespace shell
