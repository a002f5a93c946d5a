/*
 * Joins the player's actions to the control pressed last. An automatic action goes out at once
 * without a source; a user's waits a frame, is sent with the source known by then, and a frame
 * later clears it. The manual way sends at once with the caller's source.
 */
#include "telemetry/triggers/action_triggers_tracker.h"

#include <QtCore/QDebug>
#include <array>

#include "engine/scenes.h"
#include "telemetry/tracking/tracking_service.h"

namespace telemetry {

ActionTriggersTracker::ActionTriggersTracker() {
  Get<engine::Scenes>().OnGesture(this, [this](engine::Control&, const engine::Gesture& gesture) {
    if (gesture.What == engine::Gesture::Kind::Press) SetTrigger(gesture.Control.toStdString());
  });
}

void ActionTriggersTracker::SetTrigger(const std::string& source) {
  m_lastSource = source;
  // Counted, since a second press of the same button leaves the name unchanged.
  ++m_sources;
}

void ActionTriggersTracker::TrackTriggerWithAutoSource(const std::string& actionName, TriggerType type,
                                                       const std::string& meta) {
  if (actionName.empty()) return;
  static constexpr std::array Names = {"Invalid", "Automatic", "User"};
  qInfo("[ActionTriggerTracker]: Action Name: %s, Trigger type: %s, Meta: %s", actionName.c_str(), Names[size_t(type)],
        meta.c_str());
  // The flag is read first so that it is used up even by an action that is automatic already; the
  // other way round, it would linger for the next one.
  if (std::exchange(m_forceNextTriggerToAuto, false) || type == TriggerType::Automatic)
    TrackTrigger(actionName, {}, TriggerType::Automatic, meta);
  else
    TrackUserAction(actionName, type, meta);
}

// The texts are taken by value because the routine goes on after the caller's own are gone.
engine::Routine ActionTriggersTracker::TrackUserAction(std::string actionName, TriggerType type, std::string meta) {
  co_await engine::NextFrame();  // whoever hears of the press first, its source is known by then
  const int used = m_sources;
  TrackTrigger(actionName, m_lastSource, type, meta);
  co_await engine::NextFrame();
  const bool wasPressedAgain = m_sources != used;
  // Here too the exchange comes first, so a new press doesn't leave the persist flag set.
  if (!std::exchange(m_needsSourcePersist, false) && !wasPressedAgain) m_lastSource.clear();
}

void ActionTriggersTracker::TrackTriggerWithManualSource(const std::string& actionName, const std::string& source,
                                                         TriggerType type) {
  if (actionName.empty()) return;
  if (std::exchange(m_forceNextTriggerToAuto, false)) type = TriggerType::Automatic;
  TrackTrigger(actionName, type == TriggerType::Automatic ? std::string() : source, type);
  m_lastSource.clear();
}

void ActionTriggersTracker::TrackTrigger(const std::string& actionName, const std::string& source, TriggerType type,
                                         const std::string& meta) {
  Get<TrackingService>().TrackTrigger(actionName, source, type, meta);
}

}  // namespace telemetry
