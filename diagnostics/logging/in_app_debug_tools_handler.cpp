#include "diagnostics/logging/in_app_debug_tools_handler.h"

#include <set>

#include "diagnostics/logging/local_time.h"
#include "engine/files.h"

namespace diagnostics {

constexpr const char* FileExtension = ".txt";
constexpr size_t StampLength = 14;

InAppDebugToolsHandler::InAppDebugToolsHandler(std::string folderName, std::string fileName)
    : m_folderName(std::move(folderName)), m_fileName(std::move(fileName)) {}

std::vector<std::string> InAppDebugToolsHandler::GetAllLogs() const {
  std::vector<std::string> logs;
  for (const auto& name : Get<engine::Files>().List(GetLogsPath()))  // their names tell their age
    if (name.starts_with(m_fileName + "_") && name.ends_with(FileExtension)) logs.push_back(GetLogsPath() + "/" + name);
  return logs;
}

std::string InAppDebugToolsHandler::CreateNewLogFile() {
  CloseLogFile();
  const std::string start = GetLogsPath() + "/" + m_fileName + "_";
  const auto files = GetAllLogs();
  const auto logOf = [&](const std::string& file) { return file.substr(0, start.size() + StampLength); };
  std::set<std::string> logs;
  for (const auto& file : files) logs.insert(logOf(file));
  if (logs.size() >= MAX_SAVED_LOGS)
    for (const auto& file : files)
      if (logOf(file) == *logs.begin()) Get<engine::Files>().Delete(file);
  m_log = start + LocalStamp();
  m_part = 1;
  return Open();
}

void InAppDebugToolsHandler::ContinueInNewFile() {
  if (m_log.empty()) return;
  CloseLogFile();
  DropOldParts();
  ++m_part;
  Open();
}

std::string InAppDebugToolsHandler::Open() {
  auto& files = Get<engine::Files>();
  const std::string path = m_log + (m_part > 1 ? "_" + std::to_string(1000 + m_part).substr(1) : "") + FileExtension;
  const auto place = files.Locate(path);
  if (!place || !files.MakeFolder(GetLogsPath())) return {};
  m_size = 0;
  m_fileStream.clear();
  m_fileStream.open(*place, std::ios::binary | std::ios::app);
  return m_fileStream.is_open() ? path : std::string();
}

void InAppDebugToolsHandler::DropOldParts() {
  auto& files = Get<engine::Files>();
  int64_t size = 0;
  const auto logs = GetAllLogs();
  for (auto file = logs.rbegin(); file != logs.rend(); ++file) {
    if (!file->starts_with(m_log)) continue;
    size += files.SizeOf(*file);
    if (size > LargestLog - LargestFile) files.Delete(*file);
  }
}

void InAppDebugToolsHandler::WriteLine(std::string_view text) {
  if (!m_fileStream.is_open()) return;
  m_fileStream.clear();  // a disk that was full may have room again
  m_fileStream << text << '\n' << std::flush;
  m_size += int64_t(text.size());
  if (m_size > LargestFile) ContinueInNewFile();
}

void InAppDebugToolsHandler::CloseLogFile() {
  if (!m_fileStream.is_open()) return;
  m_fileStream << "Closing file! Bye bye !\n";
  m_fileStream.close();
}

}  // namespace diagnostics
