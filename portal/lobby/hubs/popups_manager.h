#pragma once
#include <string>

#include "engine/app.h"
#include "portal/lobby/hubs/simple_popup_controller.h"
#include "shell/popup/popup_events.h"

namespace portal {

// Asks the player for a rating of the app. The social screens provide it.
class IRateApp : public engine::Service {
 public:
  // Whether it may ask now; tells when the player has rated.
  virtual bool IsAvailable(const std::string& decissionPoint, const shell::Callback<>& ratedUp) = 0;
};

// Answers whoever asks for a simple popup on the UI bus, from the app's start on. There is one at a time.
class PopupsManager : public engine::Service {
 public:
  PopupsManager();

  void Show(SimplePopupModel model);
  void ClosePopup();

 private:
  void ShowRateAppPopup(shell::PopupEvents::OnShowRateAppPopup request);

  SimplePopupModel m_model;  // of the popup that is on its way
};

}  // namespace portal
