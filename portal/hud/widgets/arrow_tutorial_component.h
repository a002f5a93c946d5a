#pragma once
#include "engine/component.h"

namespace portal {

// Points a newcomer to bingo: the first time that the lobby stands, and never again. ArrowTutorial draws it.
class ArrowTutorialComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)

 public:
  using Component::Component;

  // The player has found their way.
  void FadeDestroyAndTagAsShown() { Set(m_isShown, false); }

 private:
  void Awake() override;

  bool m_isShown = false;
};

}  // namespace portal
