#pragma once
#include <QtQml/QQmlComponent>

#include "engine/component.h"

namespace diagnostics {

// Makes a debug tool while the operators have opened its feature for whoever plays:
//   InAppDebugToolsHandler_InstanceTemplateByFeatureID { featureID: "Console"; template: ConsolePanel {} }
class InAppDebugToolsHandler_InstanceTemplateByFeatureID : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString featureID MEMBER m_featureID NOTIFY changed)
  Q_PROPERTY(QQmlComponent* template MEMBER m_template NOTIFY changed)

 public:
  using Component::Component;

 private:
  void Awake() override;
  void EnableDebugMode(bool isEnabled);

  QString m_featureID;
  QQmlComponent* m_template = nullptr;
  QPointer<QObject> m_tool;
};

}  // namespace diagnostics
