#pragma once
#include <cstdint>
#include <string>

namespace shell {

// A whole number with its thousands grouped as the language (its index) does: 1.234.567.
std::string Grouped(int64_t number, size_t language);

}  // namespace shell
