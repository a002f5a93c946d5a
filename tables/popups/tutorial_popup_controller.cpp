#include "tables/popups/tutorial_popup_controller.h"

#include <algorithm>

#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {

void TutorialPopupController::Awake() {
  On("BTN_Next", [this] { Turn(m_step + 1); });
  On("BTN_Previous", [this] { Turn(m_step - 1); });
  OnSelect("LST_Pages", [this](int step) { Turn(step); });  // by a swipe
  On("BTN_Rules", [this] {
    Set(m_isRules, !m_isRules);
    if (m_isRules) Track("rules.open");
  });
  On("BTN_Close", [this] {
    if (IsClosing()) return;
    Track(m_isCompleted ? "tutorial.end" : "tutorial.skip");
    Unload();
  });
}

void TutorialPopupController::Start() {
  Track("tutorial.start");
  Turn(0);
}

void TutorialPopupController::Turn(int step) {
  Set(m_step, std::clamp(step, 0, std::max(0, m_steps - 1)));
  m_isCompleted |= m_step == m_steps - 1;
}

void TutorialPopupController::Track(const char* what) const {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("game." + m_game.toStdString() + "." + what,
                                                                     telemetry::TriggerType::User);
}

}  // namespace tables
