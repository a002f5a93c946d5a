#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/result.h"

namespace engine {

// Files below the app's data folder, by their path in it, for example "Cache_Files/general.json". A path
// that leaves the folder is refused, whoever made it: some come from a server.
class Files : public Service {
 public:
  // The file's place on the disk; none if the path leaves the data folder or a name in it is not allowed.
  std::optional<std::filesystem::path> Locate(const std::string& path) const;

  bool Exists(const std::string& path) const;
  int64_t SizeOf(const std::string& path) const;  // -1 if there is none
  Result<std::string> Read(const std::string& path) const;
  // Whole or not at all: written aside, then renamed. Makes the folders that are missing.
  Result<Nothing> Write(const std::string& path, std::string_view bytes);
  Result<Nothing> Append(const std::string& path, std::string_view bytes);
  Result<Nothing> Copy(const std::string& from, const std::string& to);
  Result<Nothing> Move(const std::string& from, const std::string& to);
  // A file, or a folder with all that is in it. One that is not there counts as deleted.
  Result<Nothing> Delete(const std::string& path);
  Result<Nothing> MakeFolder(const std::string& path);
  // The names in a folder, in order; folders end with a slash.
  std::vector<std::string> List(const std::string& folder) const;

  // Bytes that are free for the app; settable for a test.
  int64_t FreeSpace() const;
  void PretendFreeSpace(std::optional<int64_t> bytes) { m_pretended = bytes; }

 private:
  std::optional<int64_t> m_pretended;
};

}  // namespace engine
