#pragma once
#include <QtCore/QVariant>

#include "shell/module_controller.h"
#include "telemetry/reporting/reporting_service.h"

namespace social {

// Reports a player, for one or more reasons; then tells in the same frame how that went.
class UserReportController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(QVariantList reasons MEMBER m_reasons NOTIFY changed)  // {key, isOn}
  Q_PROPERTY(bool canSend READ CanSend NOTIFY changed)
  Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)
  Q_PROPERTY(QString result MEMBER m_result NOTIFY changed)  // a text key, once it is over
  Q_PROPERTY(bool isSent MEMBER m_isSent NOTIFY changed)

 public:
  struct Arguments {
    std::string UserId, UserName;
  };
  using ModuleController::ModuleController;
  static void Show(const std::string& userId, const std::string& userName);
  void Given(const Arguments& reported) { m_reported = reported; }

 private:
  void Awake() override;
  std::vector<std::string> GetReportOptionsSelectedKeys() const;
  bool CanSend() const { return !GetReportOptionsSelectedKeys().empty(); }
  void SendUserReport();
  void ShowResult(const telemetry::OnReportResponse& answer);

  Arguments m_reported;
  QString m_name, m_result;
  QVariantList m_reasons;
  bool m_isSending = false, m_isSent = false;
};

}  // namespace social
