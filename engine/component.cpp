#include "engine/component.h"

#include "engine/guard.h"
#include "engine/scene.h"
#include "engine/scenes.h"

namespace engine {
namespace {
uint64_t made = 0;  // an order, not a state: only compared
}

Component::Component(QObject* parent) : QObject(parent), m_order(++made) {}

Component::~Component() {
  EndLife();
  if (App::IsRunning()) Get<Scenes>().Forget(this);
}

void Component::SetActive(bool active) {
  if (m_active == active) return;
  m_active = active;
  if (m_isComplete && active && !m_isAwake && App::IsRunning()) Get<Scenes>().Arrived(this);
  Q_EMIT activeChanged();
}

void Component::componentComplete() {
  m_isComplete = true;
  // What a list or a loader made goes without a word to the scenes. Here it still is whole.
  if (parent())
    connect(parent(), &QObject::destroyed, this, [this] {
      TellDestroyed();
      EndLife();
    });
  if (App::IsRunning()) Get<Scenes>().Arrived(this);
}

void Component::TellDestroyed() {
  if (!m_isAwake || std::exchange(m_isDestroyed, true)) return;
  Guarded(metaObject()->className(), [this] { Destroyed(); });
}

Scene* Component::InScene() const { return Scene::Of(this); }
QQuickItem* Component::Holder() const { return qobject_cast<QQuickItem*>(parent()); }

QQuickItem* Component::Item(const std::string& name) const {
  const auto* scene = InScene();
  if (!scene) return nullptr;
  for (auto* item : Scenes::AllIn<QQuickItem>(scene))
    if (item->objectName() == QLatin1StringView(name.c_str())) return item;
  return nullptr;
}

void Component::Listen(const std::string& control, Gesture::Kind kind, std::function<void(const Gesture&)> handler) {
  if (auto* scene = InScene()) scene->Listen(this, control, kind, std::move(handler));
}
void Component::On(const std::string& control, std::function<void()> pressed) {
  Listen(control, Gesture::Kind::Press, [pressed = std::move(pressed)](const Gesture&) { pressed(); });
}
void Component::OnToggle(const std::string& control, std::function<void(bool)> switched) {
  Listen(control, Gesture::Kind::Toggle,
         [switched = std::move(switched)](const Gesture& gesture) { switched(gesture.Value.toBool()); });
}
void Component::OnSelect(const std::string& control, std::function<void(int)> chosen) {
  Listen(control, Gesture::Kind::Select,
         [chosen = std::move(chosen)](const Gesture& gesture) { chosen(gesture.Value.toInt()); });
}
void Component::OnText(const std::string& control, std::function<void(const std::string&)> edited) {
  Listen(control, Gesture::Kind::Text,
         [edited = std::move(edited)](const Gesture& gesture) { edited(gesture.Value.toString().toStdString()); });
}

}  // namespace engine
