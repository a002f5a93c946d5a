#pragma once
#include <filesystem>
#include <string_view>

#include "engine/result.h"

namespace engine {

// Writes a file whole or not at all: aside, flushed to the disk, then renamed. The old one stays until then.
Result<Nothing> WriteSafely(const std::filesystem::path& file, std::string_view bytes);

}  // namespace engine
