/*
 * Offers the report form in two ways, by key and by console command, which both end in
 * CreateUserReport; neither is set up if no receiver is configured. Update measures the frame rate
 * meanwhile, and the form gets the numbers with a picture of the window.
 */
#include "diagnostics/reports/report_opener.h"

#include "content/end_points_configuration.h"
#include "core/navigation.h"
#include "diagnostics/reports/manual_user_report.h"
#include "diagnostics/reports/veltra_user_report.h"
#include "diagnostics/tools/debug_keys.h"
#include "diagnostics/tools/game_console.h"
#include "engine/doors/user_reports.h"
#include "engine/web.h"

namespace diagnostics {
namespace {

constexpr double UpdateRate = 4;  // times a second

}  // namespace

void ReportOpener::Awake() {
  const std::string project = Get<engine::UserReports>().ProjectId();
  if (project.empty() && !ManualUserReport::IsThere()) return;  // nobody would get it
  // DebugKeys keeps silent while somebody writes in a text field, and the modifiers must be Shift
  // alone, so a capital R in a text opens nothing.
  Get<DebugKeys>().OnPress(this, [this](const QKeyEvent& key) {
    if (key.key() == Qt::Key_R && key.modifiers() == Qt::ShiftModifier) CreateUserReport();
  });
  Get<GameConsole>().AddCommand(this, {.Command = "report",
                                       .HelpText = "Reports a bug with a picture and the log",
                                       .ExecuteCommand =
                                           [this](const auto&) {
                                             CreateUserReport();
                                             return GameConsoleErrors::Ok;
                                           },
                                       .CloseConsoleAfterSuccessExecution = true});
  if (project.empty()) return;
  auto ping = QString::fromStdString(Get<content::EndPointsConfiguration>().userPing);
  ping.replace(QStringLiteral("{0}"), QString::fromLatin1(QUrl::toPercentEncoding(QString::fromStdString(project))));
  Get<engine::Web>().Post(ping.toStdString(), "\"Ping\"", {}, {.Headers = {{"Content-Type", "application/json"}}});
}

void ReportOpener::Update(double) {
  const auto& loop = engine::Loop::Current();
  // m_lastFrame moves on even while the loop rests, or the first frame after a rest would count
  // the whole rest as its own time.
  const double now = loop.RealTime(), since = now - std::exchange(m_lastFrame, now);
  if (loop.IsResting()) return;  // few frames come then, on purpose
  ++m_frames;
  m_seconds += since;
  if (now <= m_nextUpdate) return;
  m_nextUpdate = now + 1 / UpdateRate;
  // An average over all the time in use, not over the last quarter second: 120 frames in 2 s give
  // 60, and 30 more in the next second give 150 / 3 = 50. The lowest and highest are those of this
  // average.
  m_FPS = m_frames / m_seconds;
  m_minFPS = std::min(m_minFPS, m_FPS);
  m_maxFPS = std::max(m_maxFPS, m_FPS);
}

// The picture is of the bug: a console from which it was asked for has gone by then.
engine::Routine ReportOpener::CreateUserReport() {
  co_await engine::NextFrame();
  auto& navigation = Get<core::INavigationService>();
  const auto scene = engine::Scenes::SceneNameOf(VeltraUserReport::staticMetaObject);
  if (navigation.SceneExists(scene)) co_return;
  navigation.Open<VeltraUserReport>({.Picture = Get<engine::Scenes>().Window().grabWindow(),
                                     .Smoothness = {{"Min FPS", std::to_string(m_minFPS)},
                                                    {"Max FPS", std::to_string(m_maxFPS)},
                                                    {"Average FPS", std::to_string(m_FPS)}}});
}

}  // namespace diagnostics
