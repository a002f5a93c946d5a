#include "engine/component.h"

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
  if (App::IsRunning()) Get<Scenes>().Arrived(this);
}

Scene* Component::InScene() const { return Scene::Of(this); }
QQuickItem* Component::Holder() const { return qobject_cast<QQuickItem*>(parent()); }

void Component::On(const std::string& control, std::function<void()> pressed) {
  if (auto* scene = InScene())
    scene->Listen(this, control, Gesture::Kind::Press, [pressed = std::move(pressed)](const Gesture&) { pressed(); });
}
void Component::OnToggle(const std::string& control, std::function<void(bool)> switched) {
  if (auto* scene = InScene())
    scene->Listen(this, control, Gesture::Kind::Toggle,
                  [switched = std::move(switched)](const Gesture& gesture) { switched(gesture.Value.toBool()); });
}
void Component::OnSelect(const std::string& control, std::function<void(int)> chosen) {
  if (auto* scene = InScene())
    scene->Listen(this, control, Gesture::Kind::Select,
                  [chosen = std::move(chosen)](const Gesture& gesture) { chosen(gesture.Value.toInt()); });
}
void Component::OnText(const std::string& control, std::function<void(const std::string&)> edited) {
  if (auto* scene = InScene())
    scene->Listen(this, control, Gesture::Kind::Text, [edited = std::move(edited)](const Gesture& gesture) {
      edited(gesture.Value.toString().toStdString());
    });
}

}  // namespace engine
