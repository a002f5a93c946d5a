#pragma once
#include <string>

namespace login {

// What follows a registration: the device remembers the account, the first tutorial and bonus are still to come, the
// statistics hear of it, and nobody has asked for the gender yet.
void WelcomeNewPlayer(const std::string& username, const std::string& password, const std::string& email);

}  // namespace login
