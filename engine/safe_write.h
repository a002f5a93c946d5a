#pragma once
#include <filesystem>
#include <string_view>

#include "engine/result.h"

class QSaveFile;

namespace engine {

// Writes a file whole or not at all: aside, flushed to the disk, then renamed. The old one stays until then.
Result<Nothing> WriteSafely(const std::filesystem::path& file, std::string_view bytes);
// The last step of it. By itself Qt renames a file whose last bytes found no room on the disk.
bool CommitWhole(QSaveFile& file);

}  // namespace engine
