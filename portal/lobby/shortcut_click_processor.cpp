#include "portal/lobby/shortcut_click_processor.h"

#include "engine/pointer.h"
#include "engine/scenes.h"
#include "portal/lobby/shortcut_component.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

void ShortcutClickProcessor::Awake() {
  auto& pointer = Get<engine::Pointer>();
  pointer.OnPress(this, [this](QPointF at) { ProcessPointerDown(at); });
  pointer.OnRelease(this, [this](QPointF at) { ProcessPointerUp(at); });
}

void ShortcutClickProcessor::ProcessPointerDown(QPointF at) {
  m_pressed = engine::Pointer::ItemAt(at);
  m_pointDownPosition = at;
  m_pointDownTime = engine::Loop::Current().RealTime();
}

void ShortcutClickProcessor::ProcessPointerUp(QPointF at) {
  const QPointer<QQuickItem> pressed = std::exchange(m_pressed, nullptr);
  ForgetRelease();
  auto* tile = pressed ? TileOf(pressed) : nullptr;
  if (!tile || QLineF(m_pointDownPosition, at).length() > MAX_DISTANCE_CLICK ||
      engine::Loop::Current().RealTime() - m_pointDownTime >= SECONDS_TAP || engine::Pointer::ItemAt(at) != pressed)
    return;
  Get<telemetry::ActionTriggersTracker>().SetTrigger(tile->Data().Name.toStdString());
  tile->OnClick();
}

engine::Routine ShortcutClickProcessor::ForgetRelease() {
  m_isReleasing = true;
  co_await engine::NextFrame();
  m_isReleasing = false;
}

ShortcutComponent* ShortcutClickProcessor::TileOf(QQuickItem* item) const {
  for (auto* around = item; around && around != InScene(); around = around->parentItem())
    if (around->inherits("engine::Control")) return engine::Scenes::FindIn<ShortcutComponent>(around);
  return nullptr;
}

}  // namespace portal
