#pragma once
#include <string>

#include "engine/app.h"
#include "shell/popup/popup_events.h"

namespace portal {

// Asks the player for a rating of the app. The social screens provide it.
class IRateApp : public engine::Service {
 public:
  // Whether it may ask now; tells when the player has rated.
  virtual bool IsAvailable(const std::string& decissionPoint, const shell::Callback<>& ratedUp) = 0;
};

// Answers whoever asks for a rating on the UI bus, from the app's start on.
class PopupsManager : public engine::Service {
 public:
  PopupsManager();

 private:
  void ShowRateAppPopup(shell::PopupEvents::OnShowRateAppPopup request);
};

}  // namespace portal
