/*
 * Builds the message for a named action and shortens the meta that goes with it; Action doesn't
 * cut by itself, so long meta goes through CutMeta first.
 */
#include "telemetry/triggers/action.h"

#include <QtCore/QString>

namespace telemetry {

using quillongames::events::application::ActionTriggeredEvent;

ActionTriggeredEvent Action(const std::string& source, const std::string& actionName, TriggerType type,
                            const std::string& meta) {
  ActionTriggeredEvent action;
  action.set_trigger(source);
  action.set_action_name(actionName);
  action.set_trigger_type(quillongames::events::application::TriggerType(type));
  action.set_meta(meta);
  return action;
}

std::string CutMeta(const std::string& meta) {
  constexpr qsizetype Longest = 7000;               // UTF-16 units
  if (meta.size() <= size_t(Longest)) return meta;  // never fewer bytes than units
  // 4000 times "é" is 8000 bytes but 4000 units, so it comes back whole.
  QString cut = QString::fromStdString(meta).left(Longest);
  if (cut.back().isHighSurrogate()) cut.chop(1);  // half a character is none
  return cut.toStdString();
}

}  // namespace telemetry
