#pragma once
#include <string>

namespace login {

// Tells the analytics of a new player, and how they came: `platform` for the engine's own, `type` for all others.
void TrackRegistration(const std::string& username, const std::string& email, const std::string& platform,
                       const std::string& type);

}  // namespace login
