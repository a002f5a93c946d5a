#include "social/profile/user_report_controller.h"

#include <QtCore/QPointer>

#include "core/navigation.h"
#include "net/session_service.h"
#include "quillongames/events/core/community/events.pb.h"
#include "shell/toolkit/player/player_name.h"
#include "social/people/names.h"
#include "telemetry/reporting/reporting_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace social {

void UserReportController::Show(const std::string& userId, const std::string& userName) {
  engine::App::Current().Get<core::INavigationService>().Open<UserReportController>({userId, userName});
}

void UserReportController::Awake() {
  m_name = QString::fromStdString(shell::PlayerName(m_reported.UserName));
  for (const char* key : {"RR_CHEATS"_text, "RR_OFFENSIVE"_text, "RR_UNSPORTMANSHIP"_text, "RR_HARASSMENT"_text})
    m_reasons.append(QVariantMap{{QStringLiteral("key"), QString::fromLatin1(key)}, {QStringLiteral("isOn"), false}});
  for (const char* way : {"BTN_Close", "BTN_ClosePopup", "BTN_Ok"}) On(way, [this] { Unload(); });
  OnSelect("BTN_Reason", [this](int index) {
    if (m_isSending || index < 0 || index >= m_reasons.size()) return;
    auto reason = m_reasons[index].toMap();
    reason[QStringLiteral("isOn")] = !reason[QStringLiteral("isOn")].toBool();
    m_reasons[index] = reason;
    Q_EMIT changed();
  });
  On("BTN_SendReport", [this] { SendUserReport(); });
}

std::vector<std::string> UserReportController::GetReportOptionsSelectedKeys() const {
  std::vector<std::string> keys;
  for (const auto& reason : m_reasons)
    if (reason.toMap()[QStringLiteral("isOn")].toBool())
      keys.push_back(reason.toMap()[QStringLiteral("key")].toString().toStdString());
  return keys;
}

void UserReportController::SendUserReport() {
  if (m_isSending || !CanSend()) return;
  Set(m_isSending, true);
  quillongames::api::social::reports::ReportRequest report;
  report.set_reporter_id(Get<net::SessionService>().UserId());
  report.set_reported_id(m_reported.UserId);
  for (const auto& key : GetReportOptionsSelectedKeys()) report.add_reasons(key);
  // It counts also if the player has closed this by then.
  auto& reports = Get<telemetry::ReportingService>();
  reports.Report(report, {&reports, [screen = QPointer(this), report](const telemetry::OnReportResponse& answer) {
                            if (screen) screen->ShowResult(answer);
                            if (!answer) return;
                            quillongames::events::community::ReportCreatedEvent event;
                            event.set_reporter_id(report.reporter_id());
                            event.set_reported_id(report.reported_id());
                            *event.mutable_reasons() = report.reasons();
                            engine::App::Current().Get<telemetry::TrackingService>().TrackEvent(event);
                          }});
}

void UserReportController::ShowResult(const telemetry::OnReportResponse& answer) {
  m_isSending = false;
  m_isSent = answer.Ok;
  m_result = QString::fromLatin1(answer ? "USER_REPORT_SENT"_text
                                 : answer.Code == engine::Status::AlreadyExists
                                     ? "USER_REPORT_COOLDOWN_DESCRIPTION"_text
                                     : shell::WhyNot(answer, "USER_REPORT_ERROR_DESCRIPTION"_text));
  Q_EMIT changed();
}

}  // namespace social
