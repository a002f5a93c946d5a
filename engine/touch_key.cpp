#include "engine/touch_key.h"

#include <QtGui/QKeyEvent>
#include <QtQuick/QQuickWindow>

#include "engine/hands.h"
#include "engine/pointer.h"

namespace engine {

void TouchKey::itemChange(ItemChange change, const ItemChangeData& data) {
  QQuickItem::itemChange(change, data);
  if (change != ItemSceneChange || !data.window) return;
  data.window->installEventFilter(this);
  Hands::SeeFirst(*data.window);
}

bool TouchKey::eventFilter(QObject* target, QEvent* event) {
  if (event->type() != QEvent::KeyPress || target != window()) return false;
  const auto& press = static_cast<const QKeyEvent&>(*event);
  if (press.key() != m_key || press.modifiers() || press.isAutoRepeat() || !MayTouch()) return false;
  Q_EMIT touched();
  return true;
}

bool TouchKey::MayTouch() const {
  const auto* writing = window()->activeFocusItem();
  if (!isEnabled() || (writing && writing->flags() & ItemAcceptsInputMethod)) return false;
  const auto* button = parentItem();
  if (button->property("isDeaf").toBool()) return false;
  const auto* world = window()->contentItem()->childItems().at(0);
  const auto* touched = Pointer::ItemAt(button->mapToItem(world, button->boundingRect().center()));
  return touched && (touched == button || button->isAncestorOf(touched));
}

}  // namespace engine
