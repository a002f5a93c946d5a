#pragma once
#include "engine/component.h"

namespace diagnostics {

// Lets a tester lose the line at a table, in steps or all at once, and change how long a table waits for its snapshot.
class ReconnectDebugPanel : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(QString waits MEMBER m_waits NOTIFY changed)  // seconds, parted by commas
  Q_PROPERTY(QString remoteConfig MEMBER m_remoteConfig NOTIFY changed)

 public:
  static constexpr double FullProcessTimeInterval = 1;  // seconds between its steps

  using Component::Component;

 private:
  void Awake() override;
  void Show();
  void UpdateSyncTimeoutIntervals();
  engine::Routine TriggerFullReconnectionProcess();

  bool m_isShown = false;
  QString m_waits, m_remoteConfig;
};

}  // namespace diagnostics
