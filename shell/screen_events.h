#pragma once
#include "core/described.h"
#include "shell/callback.h"

// On the UI bus: what lies over all screens for a while.
// `Get<UiBus>().Send(BlockingScreenEvents::OnShowBlockScreen{true});`
namespace shell {

// The curtain before a game that loads.
namespace LoadingScreenEvents {
struct OnShowLoadingScreen {
  bool status = false;
  Callback<> OnComplete;  // it has closed, or opened
  FIELDS(status)
};
}  // namespace LoadingScreenEvents

// Takes all touches while the app waits for something that the player must not interrupt. The last one counts, and a
// sign-in ends it.
namespace BlockingScreenEvents {
struct OnShowBlockScreen {
  bool screenStatus = false;
  bool spinnerStatus = false;
  FIELDS(screenStatus, spinnerStatus)
};
}  // namespace BlockingScreenEvents

// The question for the player's gender is closed.
struct OnGenderPopUpClosed {};

}  // namespace shell
