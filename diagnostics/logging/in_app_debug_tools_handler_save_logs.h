#pragma once
#include "diagnostics/logging/in_app_debug_tools_handler.h"
#include "diagnostics/logging/log_capturer.h"

namespace diagnostics {

// Writes this run's log into a file. The last five runs can be read.
class InAppDebugToolsHandler_SaveLogs : public engine::Service {
 public:
  InAppDebugToolsHandler_SaveLogs();

  const InAppDebugToolsHandler& Folder() const { return m_folder; }
  // Ends the file, with the live-ops content in it if there is a pass phrase for that, and goes on in the next one. The
  // paths of all that can be read until now.
  std::vector<std::string> Finish();

 private:
  void HandleLog(const LogCapturer::Line& line);
  void IncludLiveopsInLog();

  InAppDebugToolsHandler m_folder{"SessionLog", "VeltraAppDebugLog"};
};

}  // namespace diagnostics
