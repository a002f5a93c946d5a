#pragma once
#include <map>
#include <string>

#include "localportal/portal.h"

namespace localportal {

// Where problems arrive: the logs that players send, and what testers report. All of it lies in the portal's folder,
// and a letter to support tells of each.
class SupportDesk {
 public:
  explicit SupportDesk(Portal& portal) : m_portal(portal) {}

  // Puts a file into the folder "support"; of one without a folder tests read it here. Each part of the path comes from
  // outside. False if it is no path.
  bool Keep(const std::vector<std::string>& path, std::string bytes);
  const std::map<std::string, std::string>& Kept() const { return m_kept; }  // by path: "ana/logs_2026….zip"

  // The files in a zip archive by their names; none if it is no such archive.
  static std::map<std::string, std::string> Unpack(const std::string& archive);

 private:
  Portal& m_portal;
  std::map<std::string, std::string> m_kept;
};

}  // namespace localportal
