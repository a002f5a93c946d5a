#pragma once
#include <string>

#include "engine/app.h"

namespace shell {

// What the shared screens need of rooms that come later. Each is provided there, and may be absent.

// The home lobby, which shows popups of its own when it comes to rest.
class ILobby : public engine::Service {
 public:
  virtual void PauseShowLiveOpsPopups() = 0;
  // A popup that lay over the lobby is gone.
  virtual void PopUpReset() = 0;
};

// Short notices at the screen's edge.
class IToasts : public engine::Service {
 public:
  virtual void ShowToast(const std::string& text, bool isPositive) = 0;
};

}  // namespace shell
