#pragma once
#include <functional>
#include <map>
#include <nlohmann/json.hpp>
#include <optional>
#include <string>

#include "localportal/accounts/once.h"
#include "localportal/http.h"

namespace localportal {

// The slots' own platform, which knows the portal's players by the session token that they bring along. It takes forms
// and answers in JSON.
class Klavion {
 public:
  using Json = nlohmann::ordered_json;
  // The codes of refusals.
  enum Refusal { NoSession = 1, TooFewChips = 2, NotPossible = 3 };

  explicit Klavion(Portal& portal);

  // The new session's id; none if the token is nobody's.
  std::optional<std::string> SignIn(const std::string& portalToken);
  // Whose session it is.
  std::optional<Account> Of(const std::string& sessionId);

  // Answers a form that somebody signed in sends, once (see Once).
  struct Form {
    HttpPairs Fields;
    std::string operator[](const std::string& name) const;
    int64_t Number(const std::string& name) const;
  };
  void On(const std::string& path, std::function<Json(const Account&, const Form&)> answer);
  static Json Refuse(Refusal code) { return {{"ResultCode", int(code)}}; }

 private:
  HttpAnswer Answer(const HttpRequest& request, const std::function<Json(const Account&, const Form&)>& answer);

  Accounts& m_accounts;
  Once& m_once;
  Http& m_http;
  std::map<std::string, int64_t> m_sessions;
};

}  // namespace localportal
