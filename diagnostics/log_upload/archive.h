#pragma once
#include <string>
#include <utility>
#include <vector>

namespace diagnostics {

// The files with their names, as a zip archive; empty if there can be none.
std::string Pack(const std::vector<std::pair<std::string, std::string>>& files);

}  // namespace diagnostics
