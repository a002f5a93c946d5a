#pragma once
#include <fstream>
#include <string>
#include <vector>

#include "engine/app.h"

namespace diagnostics {

// A folder of log files below "DebugLogs", of which the last few stay, and the one that is being written.
class InAppDebugToolsHandler : public engine::Piece {
 public:
  static constexpr const char* ROOT_FOLDER_NAME = "DebugLogs";
  static constexpr size_t MAX_SAVED_LOGS = 5;

  // For example "SessionLog" and "VeltraAppDebugLog".
  InAppDebugToolsHandler(std::string folderName, std::string fileName);
  ~InAppDebugToolsHandler() { CloseLogFile(); }

  std::string GetLogsPath() const { return std::string(ROOT_FOLDER_NAME) + "/" + m_folderName; }
  // The log files' paths, the oldest first. A log can have several files.
  std::vector<std::string> GetAllLogs() const;

  // Makes room and begins a log. Its path; empty if nothing can be written.
  std::string CreateNewLogFile();
  // Ends the file and goes on with the log in the next one.
  void ContinueInNewFile();
  // Does nothing while no file is open.
  void WriteLine(std::string_view text);
  void CloseLogFile();

 private:
  // A log that grows on and on keeps its newest part.
  static constexpr int64_t LargestFile = 4 << 20, LargestLog = 12 << 20;

  std::string Open();
  void DropOldParts();

  const std::string m_folderName, m_fileName;
  std::string m_log;  // the path that its files have in common
  int m_part = 0;
  int64_t m_size = 0;
  std::ofstream m_fileStream;
};

}  // namespace diagnostics
