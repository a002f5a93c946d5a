#pragma once
#include <cstdint>
#include <string>

namespace tables {

// How long a ban still lasts: "1d 0h 5m 3s", beginning with the first part that counts.
std::string TimeLeft(int64_t seconds);

}  // namespace tables
