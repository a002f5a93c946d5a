#include "diagnostics/logging/in_app_debug_tools_handler_save_logs.h"

#include <google/protobuf/util/json_util.h>

#include "diagnostics/logging/string_cipher.h"
#include "liveops/live_ops_service.h"

namespace diagnostics {
namespace {

constexpr const char* Header = R"("severity","message","stacktrace")";

const char* SeverityOf(LogCapturer::Level level) {
  switch (level) {
    case LogCapturer::Level::Exception:
      return "Exception";
    case LogCapturer::Level::Error:
      return "Error";
    case LogCapturer::Level::Warning:
      return "Warning";
    default:
      return "Log";
  }
}

}  // namespace

InAppDebugToolsHandler_SaveLogs::InAppDebugToolsHandler_SaveLogs() {
  m_folder.CreateNewLogFile();
  m_folder.WriteLine(Header);
  Get<LogCapturer>().OnLine(this, [this](const auto& line) { HandleLog(line); });
  engine::App::Current().AtQuit(this, [this] { m_folder.CloseLogFile(); });
}

void InAppDebugToolsHandler_SaveLogs::HandleLog(const LogCapturer::Line& line) {
  // As it is: who reads it looks for a line's beginning.
  m_folder.WriteLine(std::string("\"") + SeverityOf(line.How) + "\",\"" + line.Text + "\",\"\"");
}

std::vector<std::string> InAppDebugToolsHandler_SaveLogs::Finish() {
  IncludLiveopsInLog();
  m_folder.CloseLogFile();
  auto logs = m_folder.GetAllLogs();
  m_folder.ContinueInNewFile();
  m_folder.WriteLine(Header);
  return logs;
}

void InAppDebugToolsHandler_SaveLogs::IncludLiveopsInLog() {
  const std::string passPhrase = engine::App::Current().Setting("log-pass-phrase");
  const auto& content = Get<liveops::LiveOpsService>().OperationsByDecisionPoint();
  if (passPhrase.empty() || content.empty()) return;
  liveops::api::Liveops all;
  for (const auto& [decisionPoint, operations] : content) {
    auto* entry = all.add_ops();
    entry->set_key(decisionPoint);
    for (const auto& operation : operations) *entry->mutable_value()->add_operations() = *operation;
  }
  std::string text;
  if (google::protobuf::util::MessageToJsonString(all, &text).ok())
    m_folder.WriteLine(StringCipher::Encrypt(text, passPhrase));
}

}  // namespace diagnostics
