#pragma once
#include "engine/component.h"
#include "engine/tween.h"
#include "shell/screen_events.h"

namespace portal {

// The curtain that falls before a game loads and rises when it stands. It takes touches only once it has fallen.
class LoadingScreenController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double alpha MEMBER m_alpha NOTIFY changed)
  Q_PROPERTY(bool isBlocking MEMBER m_isBlocking NOTIFY changed)
  // The game that is behind it.
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)

 public:
  static constexpr double TRANSITION_DURATION = 0.4;

  using Component::Component;

 private:
  void Awake() override;
  void SetScreenStatus(const shell::LoadingScreenEvents::OnShowLoadingScreen& asked);

  double m_alpha = 0;
  bool m_isBlocking = false;
  QString m_title, m_picture;
  engine::Motion m_fade;
};

}  // namespace portal
