#pragma once
#include <QtCore/QPointF>
#include <QtCore/QPointer>
#include <optional>

#include "content/remote_service.h"
#include "engine/component.h"
#include "engine/control.h"
#include "engine/latest.h"
#include "portal/tutorial/ftue_tutorials.h"

namespace portal {

// Leads a newcomer through one tutorial, which is that of its scene's name: step by step, as the player does what is
// shown or skips it. Then the device remembers that it is over.
class FTUEController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(QString message MEMBER m_message NOTIFY changed)  // a text key
  Q_PROPERTY(bool isDimmed MEMBER m_isDimmed NOTIFY changed)
  Q_PROPERTY(bool hasFocus MEMBER m_hasFocus NOTIFY changed)
  Q_PROPERTY(QQuickItem* focus READ Focus NOTIFY changed)  // none while it isn't on the screen
  // The control that the finger shows, and where on it.
  Q_PROPERTY(QQuickItem* pointed READ Pointed NOTIFY changed)
  Q_PROPERTY(QPointF finger MEMBER m_finger NOTIFY changed)

 public:
  static constexpr double TRANSITION_DURATION = 0.5;

  using Component::Component;

  void SkipStep() { GoToNextStep(); }
  void GoToNextStep();
  void SkipTutorial();
  void EndTutorial();

  bool IsABTest() const { return m_config.has_value(); }
  const std::optional<content::AbTestConfig>& Config() const { return m_config; }

 private:
  void Awake() override;
  void Start() override { SetStep(0); }
  void Update(double) override;

  void ReadABTest();
  void SetStep(size_t step);
  // Something that a step may wait for.
  void Happened(const std::string& sign);
  engine::Routine CountDown(size_t step);
  engine::Routine Close();
  void SaveLocalData() const;

  QQuickItem* Focus() const { return m_focus; }
  QQuickItem* Pointed() const;
  QQuickItem* FindFocus() const;
  const FTUEElement& Element() const { return m_tutorial->Elements[m_currentStep]; }

  const FTUETutorial* m_tutorial = nullptr;
  std::optional<content::AbTestConfig> m_config;
  size_t m_currentStep = 0;
  bool m_isOver = false;
  QPointer<QQuickItem> m_focus;
  engine::Latest m_countdown;

  bool m_isShown = false, m_isDimmed = false, m_hasFocus = false;
  QString m_message;
  QPointF m_finger;
};

}  // namespace portal
