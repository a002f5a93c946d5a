#pragma once
#include <optional>
#include <string>

#include "engine/loop.h"

namespace core {

// A moment as preferences keep it: "2021-03-04T17:05:09Z" in every language.
std::string DateText(engine::Loop::Wall moment);

// Reads it back, also as older versions have written it: in the device's language, in UTC, without saying so.
std::optional<engine::Loop::Wall> ReadDate(const std::string& text);

}  // namespace core
