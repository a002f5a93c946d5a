#include "shell/lifecycle/app_tracking.h"

#include "core/described.h"
#include "engine/pointer.h"
#include "engine/preferences.h"
#include "engine/scenes.h"
#include "engine/system.h"
#include "telemetry/tracking/analytics_service.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace shell {
namespace {

void Track(const char* action) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      action, telemetry::TriggerType::Automatic);
}

// Parts of the screen's width and height, from its lower left corner.
struct TapTrackedData {
  double x = 0, y = 0;
  FIELDS(x, y)
};

}  // namespace

TrackAppFocusScreenViewEvents::TrackAppFocusScreenViewEvents() {
  auto& system = Get<engine::System>();
  system.OnFocus(this, [this](bool hasFocus) { OnFocus(hasFocus); });
  system.OnPause(this, [this](bool isPaused) { OnPause(isPaused); });
  TrackOpen();
}

engine::Routine TrackAppFocusScreenViewEvents::TrackOpen() {
  while (!Get<telemetry::TrackingService>().IsInit()) co_await engine::NextFrame();
  Track("app.open");
  if (!m_isFocused && Get<engine::System>().HasFocus()) OnFocus(true);  // it opened with it
}

void TrackAppFocusScreenViewEvents::OnFocus(bool hasFocus) {
  m_isFocused = hasFocus;
  if (!m_isPaused && !hasFocus) {
    m_isKeyboardCase = true;
    return;
  }
  if (!m_isPaused && m_isKeyboardCase) {
    m_isKeyboardCase = false;
    return;
  }
  Track(hasFocus ? "app.foreground" : "app.background");
}

void TrackAppFocusScreenViewEvents::OnPause(bool isPaused) {
  m_isPaused = isPaused;
  if (isPaused && !m_isFocused && m_isKeyboardCase) Track("app.background");
}

TapTrackingService::TapTrackingService() {
  m_enableTracking = Get<engine::Preferences>().GetInt("CLIENT_SESSIONS") == 0;
  Get<engine::Pointer>().OnPress(this, [this](QPointF position) {
    if (m_enableTracking) ProcessInput(position);
  });
}

void TapTrackingService::ProcessInput(QPointF position) {
  const QSizeF screen = Get<engine::Scenes>().Units();
  const TapTrackedData tap{position.x() / screen.width(), 1 - position.y() / screen.height()};
  Get<telemetry::AnalyticsService>().Track(
      telemetry::Action({}, "userTap", telemetry::TriggerType::User, core::ToJson(tap)));
}

}  // namespace shell
