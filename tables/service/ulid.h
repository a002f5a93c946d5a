#pragma once
#include <string>

namespace tables {

// A fresh id that sorts by the time at which it was made: 26 digits and letters. New tables get theirs from the client.
std::string NewUlid();

}  // namespace tables
