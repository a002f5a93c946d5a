#include "portal/lobby/hubs/blocking_screen_controller.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"
#include "core/navigation_events.h"
#include "net/login_event.h"
#include "shell/screen_events.h"

namespace portal {

using shell::BlockingScreenEvents::OnShowBlockScreen;

void BlockingScreenController::Awake() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnShowBlockScreen>(
      this, [this](const auto& asked) { SetBlockingScreenStatus(asked.screenStatus, asked.spinnerStatus); });
  bus.On<core::OnRestartAppEvent>(this, [this](const auto&) { SetBlockingScreenStatus(false, false); });
  Get<core::F7nBus>().On<net::OnLoginEvent>(this, [this](const auto&) {
    qInfo("[BlockingScreenController] Login completed, disabling blocking screen");
    SetBlockingScreenStatus(false, false);
  });
}

void BlockingScreenController::SetBlockingScreenStatus(bool isActive, bool spinnerStatus) {
  Set(m_isBlocking, isActive);
  Set(m_hasSpinner, spinnerStatus);
}

}  // namespace portal
