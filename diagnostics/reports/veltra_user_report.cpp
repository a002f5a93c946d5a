/*
 * Turns what the tester has typed, the picture and facts about the app into a report and sends it
 * to one of two receivers. Both ways set m_isSubmitting and end in Sent, which clears it, so one
 * sending at a time is under way. On success the form closes; on failure it stays with its text
 * and shows the error.
 */
#include "diagnostics/reports/veltra_user_report.h"

#include <QtCore/QBuffer>

#include "diagnostics/logging/local_time.h"
#include "diagnostics/logging/log_capturer.h"
#include "diagnostics/reports/manual_user_report.h"
#include "diagnostics/tools/facts.h"
#include "engine/device.h"
#include "engine/doors/user_reports.h"
#include "engine/scenes.h"
#include "shell/neighbours.h"

namespace diagnostics {
namespace {

constexpr int LongestSummary = 60;
constexpr QSize LargestPicture{2048, 2048};

engine::TextPairs OpenScenes() {
  engine::TextPairs scenes;
  for (const auto* scene : engine::App::Current().Get<engine::Scenes>().Loaded())
    scenes.emplace_back("Active Name Scene " + std::to_string(scenes.size()), scene->Name());
  return scenes;
}

}  // namespace

void VeltraUserReport::Given(const Arguments& arguments) {
  m_picture = arguments.Picture;
  m_smoothness = arguments.Smoothness;
}

void VeltraUserReport::Awake() {
  m_reachesTeam = ManualUserReport::IsThere();
  m_reachesService = !Get<engine::UserReports>().ProjectId().empty();
  On("BTN_Close", [this] { Unload(); });
  OnText("FLD_ReportDescription", [this](const std::string& text) {
    m_description = text;
    Set(m_hasText, !text.empty());
  });
  OnText("FLD_ReportEmail", [this](const std::string& text) { m_email = text; });
  On("BTN_ReportTeam", [this] { SendToTeam(); });
  On("BTN_ReportService", [this] { SendToService(); });
}

void VeltraUserReport::SendToTeam() {
  // The flag is shared with SendToService, so a second press on either button is ignored until
  // Sent has run.
  if (std::exchange(m_isSubmitting, true)) return;
  // The same words sent again reuse the Report, whose Thread may already be set, so the picture
  // isn't posted twice. Changed words make a new Report and with it a new thread.
  if (!m_toTeam || m_toldTeam != m_description) {
    std::string text = "Manual Report\n\n" + ToLines(Facts()) + "Time: " + LocalTime(QStringLiteral("HH:mm:ss")) + "\n";
    text += ToLines(OpenScenes()) + ToLines(m_smoothness) + "Description: " + m_description;
    m_toTeam = std::make_shared<ManualUserReport::Report>(ManualUserReport::Report{PictureAsPng(), text});
    m_toldTeam = m_description;
  }
  // std::exchange has set the flag without a signal, so the form is told here.
  Q_EMIT changed();
  Get<ManualUserReport>().Send(m_toTeam, {this, [this](const auto& answer) { Sent(answer); }});
}

void VeltraUserReport::SendToService() {
  if (std::exchange(m_isSubmitting, true)) return;
  const auto& device = Get<engine::Device>().Facts();
  // The summary is cut as a QString, by UTF-16 units: cutting the UTF-8 bytes at 60 could split a
  // letter such as é.
  engine::UserReport report{
      .Summary = QString::fromStdString(m_description).left(LongestSummary).toStdString(),
      .Dimensions = {{"Platform.Version", device.Platform + "." + device.AppVersion}, {"Category", "User Report"}},
      .Fields = {{"Category", "User Report"}, {"Email", m_email}, {"Description", m_description}},
      .Picture = PictureAsPng(),
      .Log = Get<LogCapturer>().GetLog()};
  for (const auto& facts : {Facts(), OpenScenes(), m_smoothness})
    report.Fields.insert(report.Fields.end(), facts.begin(), facts.end());
  report.Fields.emplace_back("Send time", LocalTime(QStringLiteral("HH:mm:ss")));
  Q_EMIT changed();
  Get<engine::UserReports>().Send(report, {this, [this](const auto& answer) { Sent(answer); }});
}

void VeltraUserReport::Sent(const engine::Result<engine::Nothing>& answer) {
  Set(m_isSubmitting, false);
  Set(m_error, answer ? std::string() : "It has not arrived: " + answer.Error);
  if (!answer) return;
  if (auto* toasts = Find<shell::IToasts>()) toasts->ShowToast("The report has arrived", true);
  Unload();
}

std::string VeltraUserReport::PictureAsPng() const {
  QByteArray bytes;
  QBuffer buffer(&bytes);
  // Only a picture beyond the limit is scaled, since scaled() would enlarge a small one to fill
  // the box. 4096 x 2048 becomes 2048 x 1024.
  const bool isLarge = m_picture.width() > LargestPicture.width() || m_picture.height() > LargestPicture.height();
  (isLarge ? m_picture.scaled(LargestPicture, Qt::KeepAspectRatio, Qt::SmoothTransformation) : m_picture)
      .save(&buffer, "PNG");
  return bytes.toStdString();
}

}  // namespace diagnostics
