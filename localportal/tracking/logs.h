#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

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
  bool Has(const std::vector<std::string>& path) const;  // also as a folder
  // A name that nothing in this folder has yet: the time, and a number.
  std::string NewName(const std::string& folder, const std::string& ending = {}) const;
  const std::map<std::string, std::string>& Kept() const { return m_kept; }  // by path: "ana/logs_2026….zip"

  // The files in a zip archive whose names begin so; none if it is no such archive. What is too large stays packed.
  static std::map<std::string, std::string> Unpack(const std::string& archive, const std::string& beginning = {});

 private:
  static std::string NameOf(const std::vector<std::string>& path);
  std::optional<std::filesystem::path> PlaceOf(const std::vector<std::string>& path) const;

  Portal& m_portal;
  std::map<std::string, std::string> m_kept;
};

}  // namespace localportal
