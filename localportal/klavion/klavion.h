#pragma once
#include <map>
#include <optional>
#include <string>

#include "localportal/accounts/accounts.h"

namespace localportal {

// The slots' own platform, which knows the portal's players by the session token that they bring along.
class Klavion {
 public:
  explicit Klavion(Portal& portal) : m_accounts(portal.Get<Accounts>()) {}

  // The new session's id; none if the token is nobody's.
  std::optional<std::string> SignIn(const std::string& portalToken);
  // Whose session it is.
  std::optional<Account> Of(const std::string& sessionId);

 private:
  Accounts& m_accounts;
  std::map<std::string, int64_t> m_sessions;
};

}  // namespace localportal
