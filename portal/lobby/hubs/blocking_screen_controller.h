#pragma once
#include "engine/component.h"

namespace portal {

// Takes all touches while the app waits for something that the player must not interrupt.
class BlockingScreenController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isBlocking MEMBER m_isBlocking NOTIFY changed)
  Q_PROPERTY(bool hasSpinner MEMBER m_hasSpinner NOTIFY changed)

 public:
  using Component::Component;

 private:
  void Awake() override;
  void SetBlockingScreenStatus(bool isActive, bool spinnerStatus);

  bool m_isBlocking = false;
  bool m_hasSpinner = false;
};

}  // namespace portal
