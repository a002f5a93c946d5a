#pragma once
#include "diagnostics/logging/in_app_debug_tools_handler.h"
#include "engine/component.h"

namespace diagnostics {

// What is known of the player and the device, as it stands; it can be kept in a file.
class InAppDebugToolsHandler_ShowDeviceInfo : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(QVariantList facts MEMBER m_facts NOTIFY changed)
  Q_PROPERTY(QString outputFile MEMBER m_outputFile NOTIFY changed)  // where it was saved last

 public:
  using Component::Component;
  ~InAppDebugToolsHandler_ShowDeviceInfo() override { EndLife(); }

 private:
  void Awake() override;
  void Open();
  engine::Routine UpdateInfo();
  void SaveToDisk();

  bool m_isShown = false;
  QVariantList m_facts;
  QString m_outputFile;
  InAppDebugToolsHandler m_folder{"DeviceInfo", "DeviceInfoLog"};
};

}  // namespace diagnostics
