#pragma once
#include "core/navigation.h"
#include "engine/component.h"
#include "engine/scenes.h"

// What moves scenes on by the clock.
namespace portal {

// Puts another scene in the place of all others, after so many seconds.
class SceneChanger : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString sceneToChangeTo MEMBER m_sceneToChangeTo)
  Q_PROPERTY(double delay MEMBER m_delay)

 public:
  using Component::Component;

 private:
  void Start() override { Change(); }
  engine::Routine Change() {
    if (m_delay > 0)
      co_await engine::Seconds(m_delay);
    else
      co_await engine::EndOfFrame();
    Get<engine::Scenes>().Load(m_sceneToChangeTo.toStdString(), engine::Scenes::Mode::Alone);
  }

  QString m_sceneToChangeTo;
  double m_delay = 0;
};

// Takes the scene PopUpDraw away again: a word of advice at a card table.
class PopUpDrawTimer : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double timeToClose MEMBER m_timeToClose)

 public:
  using Component::Component;

 private:
  void Start() override { Close(); }
  engine::Routine Close() {
    co_await engine::Seconds(m_timeToClose);
    Get<core::INavigationService>().UnloadScene(core::SceneUtils::PopUpDraw);
  }

  double m_timeToClose = 0;
};

}  // namespace portal
