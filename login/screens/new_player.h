#pragma once
#include <string>

#include "login/remembered_account.h"

namespace login {

// An account here, as its player wrote it into a form.
RememberedAccount::Account NewPlayer(const std::string& username, const std::string& password);

// What follows a registration: the device remembers the account, the first tutorial and bonus are still to come, the
// statistics hear of it, and nobody has asked for the gender yet.
void WelcomeNewPlayer(const std::string& username, const std::string& password, const std::string& email);

}  // namespace login
