#pragma once
#include <QtQml/QQmlComponent>
#include <QtQuick/QQuickItem>

#include "core/game_manager.h"
#include "core/startup/startup_element.h"
#include "engine/routine.h"

// Start-up steps that bring about scenes and what is in them.
namespace core {

class GameManagerInitializator_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override {
    GameManager::CreateGameManager();
    run.NotifyCompleted();
  }
};

// Opens a scene beside the others and waits until it stands.
class LoadAdditiveScene_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString sceneName MEMBER m_sceneName NOTIFY changed)

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override { Load(std::move(run)); }

 private:
  engine::Routine Load(StartupRun run);
  QString m_sceneName;
};

// Makes an item as the component says, beside the step: `original: Component { Toast {} }`.
class TemplateInstancer_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QQmlComponent* original MEMBER m_original NOTIFY changed)

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override { Make(std::move(run)); }

 private:
  engine::Routine Make(StartupRun run);
  QQmlComponent* m_original = nullptr;
};

// Shows an item and wakes the components in it.
class ObjectEnabler_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QQuickItem* target MEMBER m_target NOTIFY changed)

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override { Enable(std::move(run)); }

 private:
  engine::Routine Enable(StartupRun run);
  QQuickItem* m_target = nullptr;
};

class WaitForSeconds_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double secondsToWait MEMBER m_secondsToWait NOTIFY changed)

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override { Wait(std::move(run)); }

 private:
  engine::Routine Wait(StartupRun run);
  double m_secondsToWait = 0;
};

class FadeCanvasGroup_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QQuickItem* canvasGroup MEMBER m_canvasGroup NOTIFY changed)
  Q_PROPERTY(double fadeToValue MEMBER m_fadeToValue NOTIFY changed)
  Q_PROPERTY(double fadeTime MEMBER m_fadeTime NOTIFY changed)

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override { Fade(std::move(run)); }

 private:
  engine::Routine Fade(StartupRun run);
  QQuickItem* m_canvasGroup = nullptr;
  double m_fadeToValue = 0, m_fadeTime = 0;
};

}  // namespace core
