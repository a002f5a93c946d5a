#pragma once
#include <string>

#include "shell/toolkit/web/contact_cs.h"

namespace login {

// Sends the log, so that whoever helps can see it, and then opens the support page, whatever became of the log.
void ContactSupport(shell::ContactCS::ContactSupportOrigin origin, const std::string& userReport);

}  // namespace login
