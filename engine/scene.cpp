#include "engine/scene.h"

#include <QtGui/QKeyEvent>

#include "engine/app.h"
#include "engine/focus.h"
#include "engine/guard.h"
#include "engine/loop.h"
#include "engine/scenes.h"

namespace engine {

Scene::Scene(QQuickItem* parent) : QQuickItem(parent) {
  setFlag(ItemIsFocusScope);
  setObjectName(QStringLiteral("Scene"));
}

void Scene::Listen(Owner* owner, const std::string& control, Gesture::Kind kind, Handler handler) {
  m_listeners.push_back(
      std::make_shared<Listener>(Listener{owner->LifeOf(), QString::fromStdString(control), kind, std::move(handler)}));
}

void Scene::Tell(const Gesture& gesture) {
  std::erase_if(m_listeners, [](const auto& listener) { return listener->Life.Ended(); });
  const auto listeners = m_listeners;
  bool isHeard = false;
  for (const auto& listener : listeners) {
    if (listener->Life.Ended() || listener->Kind != gesture.What || listener->Control != gesture.Control) continue;
    isHeard = true;
    Guarded(gesture.Control.toStdString(), [&] { listener->Call(gesture); });
  }
  if (!isHeard) qDebug("%s was touched, and no component listens.", qPrintable(gesture.Control));
}

// A key comes here when nothing in the scene wanted it.
void Scene::keyPressEvent(QKeyEvent* event) {
  event->setAccepted(App::Current().Get<Scenes>().m_focus->Go(event->key()));
}

Scene* Scene::Of(const QObject* object) {
  while (object) {
    if (const auto* scene = qobject_cast<const Scene*>(object)) return const_cast<Scene*>(scene);
    const auto* item = qobject_cast<const QQuickItem*>(object);
    object = item && item->parentItem() ? item->parentItem() : object->parent();
  }
  return nullptr;
}

void Control::hold(bool isHeld) {
  m_heldSince = isHeld && App::IsRunning() ? std::optional(Loop::Current().RealTime()) : std::nullopt;
}

void Control::Tell(Gesture::Kind what, const QVariant& value, int part) {
  if (!App::IsRunning()) return;
  const double now = Loop::Current().RealTime();
  const double held = now - m_heldSince.value_or(now);
  QMetaObject::invokeMethod(
      this, [this] { hold(false); }, Qt::QueuedConnection);  // one touch can tell several things
  App::Current().Get<Scenes>().Tell(*this, {what, objectName(), value, part, held});
}

}  // namespace engine
