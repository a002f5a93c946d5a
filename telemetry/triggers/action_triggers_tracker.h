#pragma once
#include <string>

#include "engine/app.h"
#include "engine/routine.h"
#include "telemetry/triggers/trigger_type.h"

namespace telemetry {

// Takes down what the player and the app do: "feature.friends.open", "game.blackjack.bet". It hears every button
// that is pressed, so that an action of the player's names the one that caused it.
class ActionTriggersTracker : public engine::Service {
 public:
  ActionTriggersTracker();

  // The usual way: the action's source is the control that was pressed last. An automatic one has none.
  void TrackTriggerWithAutoSource(const std::string& actionName, TriggerType type, const std::string& meta = {});
  void TrackTriggerWithManualSource(const std::string& actionName, const std::string& source, TriggerType type);
  // As it stands, whatever was pressed or asked for.
  void TrackTrigger(const std::string& actionName, const std::string& source, TriggerType type,
                    const std::string& meta = {});

  // Names the source of the next action where no button was pressed.
  void SetTrigger(const std::string& source);
  // One tap causes two actions: the next one leaves the source for another.
  void PersistLastSourceOneAction() { m_needsSourcePersist = true; }
  // The next action counts as the app's own.
  void ForceNextTriggerToAuto() { m_forceNextTriggerToAuto = true; }

 private:
  engine::Routine TrackUserAction(std::string actionName, TriggerType type, std::string meta);

  std::string m_lastSource;
  int m_sources = 0;  // how many there have been
  bool m_forceNextTriggerToAuto = false;
  bool m_needsSourcePersist = false;
};

}  // namespace telemetry
