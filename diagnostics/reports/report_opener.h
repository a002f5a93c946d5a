#pragma once
#include "engine/component.h"
#include "engine/routine.h"

namespace diagnostics {

// Opens the form for a report when a tester presses Shift and R, with a picture of what they see. It also watches how
// smoothly the app has run until then.
class ReportOpener : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Awake() override;
  void Update(double) override;
  engine::Routine CreateUserReport();

  double m_nextUpdate = 2;
  double m_lastFrame = 0, m_frames = 0, m_seconds = 0;  // while the app was in use
  double m_minFPS = 100, m_maxFPS = 0, m_FPS = 0;
};

}  // namespace diagnostics
