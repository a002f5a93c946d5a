#include "diagnostics/log_upload/log_uploader.h"

#include <QtCore/QUrl>
#include <filesystem>
#include <fstream>

#include "diagnostics/log_upload/archive.h"
#include "diagnostics/logging/in_app_debug_tools_handler_save_logs.h"
#include "diagnostics/logging/local_time.h"
#include "engine/background.h"
#include "engine/device.h"
#include "engine/files.h"
#include "engine/web.h"
#include "net/network.h"
#include "shell/toolkit/web/contact_cs.h"

namespace diagnostics {
namespace {

const engine::Provides<core::ILogUploader, LogUploader> provides;

constexpr const char* CompressedLogs = "DebugLogs/CompressedLogs";  // support is told what lies there

using Places = std::vector<std::filesystem::path>;

// The first line of each exception in a log; empty if there was none.
std::string GetExceptions(const std::string& name, const std::string& log) {
  constexpr std::string_view pattern = "\"Exception\"";
  std::string found;
  for (size_t at = log.find(pattern); at != log.npos; at = log.find(pattern, at + 1)) {
    const std::string line = log.substr(at, log.find('\n', at) - at);
    found += (found.empty() ? name + ": " : "") + line + "\n";
  }
  return found;
}

std::string CompressLogs(const Places& logs, const std::string& reportName, std::string userReport) {
  std::vector<std::pair<std::string, std::string>> files;
  for (const auto& place : logs) {
    std::ifstream file(place, std::ios::binary);
    files.emplace_back(place.filename().string(), std::string(std::istreambuf_iterator<char>(file), {}));
    userReport += GetExceptions(files.back().first, files.back().second);
  }
  files.emplace_back(reportName, std::move(userReport));
  return Pack(files);
}

}  // namespace

engine::Routine LogUploader::UploadLog(std::string userReport, engine::Reply<engine::Nothing> onComplete) {
  auto& files = Get<engine::Files>();
  const auto& app = engine::App::Current();
  const auto& facts = Get<engine::Device>().Facts();
  const auto now = [] { return engine::Loop::Current().RealTime(); };
  const std::string words = userReport;
  const bool isAgain = words == m_inDoubt.Words && now() < m_inDoubt.Until;
  const std::string stamp = isAgain ? m_inDoubt.Stamp : LocalStamp();
  Places logs;
  for (const auto& log : Get<InAppDebugToolsHandler_SaveLogs>().Finish())
    if (const auto place = files.Locate(log)) logs.push_back(*place);
  userReport += "\n\n" + facts.AppVersion + ", " + facts.Platform + ", " + facts.System + "\n";
  const std::string reportName = "userReport_" + stamp + ".txt";
  const auto pack = [&](const engine::Reply<std::string>& reply) {
    engine::InBackground<std::string>(
        "the logs' archive",
        [logs, reportName, userReport] {
          return engine::Result<std::string>::Success(CompressLogs(logs, reportName, userReport));
        },
        reply);
  };
  const auto packed = co_await engine::Answer<std::string>(pack);
  if (packed.Data.empty()) {
    qWarning("[InAppDebugToolsHandler] Error uploading log: there is no archive");
    onComplete.Fail(engine::Status::Internal, "Internal: the logs cannot be packed");
    co_return;
  }
  // The player's words reach support also if the disk has no room for a copy.
  files.Delete(CompressedLogs);
  files.Write(std::string(CompressedLogs) + "/logs" + stamp + ".zip", packed.Data);

  std::string gateway = app.Setting("log-gateway", app.Setting("web") + "/logs/");
  if (!gateway.ends_with('/')) gateway += '/';
  const std::string player =
      QUrl::toPercentEncoding(QString::fromStdString(shell::ContactCS::Username())).toStdString();
  qInfo("[InAppDebugToolsHandler] PUT Request: %s", gateway.c_str());  // not who asks
  const engine::WebOptions options{
      .Headers = {{"apikey", app.Setting("log-gateway-key")}, {"Content-Type", "application/zip"}}};
  const auto put = [&](const engine::Reply<engine::WebAnswer>& reply) {
    Get<engine::Web>().Put(gateway + player + "/logs_" + stamp + ".zip", packed.Data, reply, options);
  };
  engine::Result<engine::WebAnswer> answer;
  for (const double pause : net::ByHand("report").Tries.Pauses) {
    answer = co_await engine::Answer<engine::WebAnswer>(put);
    answer.MayHaveHappened =
        answer.Code == engine::Status::Unavailable || answer.Code == engine::Status::DeadlineExceeded;
    if (answer.MayHaveHappened) m_inDoubt = {words, stamp, now() + net::SecondsInDoubt};
    if (answer.Code != engine::Status::Unavailable) break;  // a silent server has taken long enough
    co_await engine::RealSeconds(pause);
  }
  if (!answer.MayHaveHappened) m_inDoubt = {};
  if (!answer) qWarning("[InAppDebugToolsHandler] Error uploading log: %s", answer.Error.c_str());
  answer ? onComplete.Succeed({}) : onComplete.Fail(answer);
}

}  // namespace diagnostics
