#pragma once
#include "engine/component.h"
#include "engine/control.h"
#include "telemetry/deeplinks/deep_link_manager.h"

namespace telemetry {

// Lies in a button that leads to a section and presses it when a link asks for that section:
//   IconButton { objectName: "BTN_Bazaar"; DeepLinkItem { deepLinkActionName: "bazar" } }
class DeepLinkItem : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString deepLinkActionName MEMBER m_deepLinkActionName)
  Q_PROPERTY(QString deepLinkSubLevelName MEMBER m_deepLinkSubLevelName)

 private:
  void Awake() override;
  void Start() override;
  void OpenItem(const DeepLink& link);
  engine::Routine PressButton();

  QString m_deepLinkActionName;
  QString m_deepLinkSubLevelName;
  bool m_isOpening = false;
};

}  // namespace telemetry
