#pragma once
#include <QtCore/QPointF>

#include "engine/app.h"
#include "engine/routine.h"

namespace shell {

// Tells the backend that the app opened, went to the background and came back. A keyboard or a system dialog over
// the app is neither.
class TrackAppFocusScreenViewEvents : public engine::Service {
 public:
  TrackAppFocusScreenViewEvents();

 private:
  engine::Routine TrackOpen();
  void OnFocus(bool hasFocus);
  void OnPause(bool isPaused);

  bool m_isPaused = false;
  bool m_isFocused = false;
  bool m_isKeyboardCase = false;  // lost the focus, but may still be on the screen
};

// Tells where a newcomer taps, in their first session.
class TapTrackingService : public engine::Service {
 public:
  TapTrackingService();
  void EnableTracking(bool enableTracking) { m_enableTracking = enableTracking; }

 private:
  void ProcessInput(QPointF position);
  bool m_enableTracking = false;
};

}  // namespace shell
