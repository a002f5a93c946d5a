#pragma once
#include <string>
#include <utility>
#include <vector>

namespace shell::ContactCS {

enum class ContactSupportOrigin { HomeLobby, LoginScreen, Slots };

// Opens the support page in the device's browser. It is told who asks, from where, and under which name the last log
// was sent.
void ShowCustomerService(ContactSupportOrigin origin);

// The player's name for those who help: of whoever is signed in, or was last, or "Default".
std::string Username();

// The address with these fields in their order, all percent-encoded.
std::string GetUriWithQueryString(const std::string& requestUri,
                                  const std::vector<std::pair<std::string, std::string>>& parameters);

}  // namespace shell::ContactCS
