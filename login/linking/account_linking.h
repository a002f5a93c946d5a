#pragma once
#include <string>

#include "engine/app.h"
#include "engine/doors/sign_in.h"
#include "engine/reply.h"
#include "engine/routine.h"

namespace login {

// Adds a player's account at another company to the one here, so that either opens the app; and takes it off again. The
// player is told how it went. Companies are named as in UserSessionData::LOGINTYPE_….
class AccountLinking : public engine::Service {
 public:
  using Reply = engine::Reply<engine::Nothing>;

  // Whether there is no such account yet, and the app offers it here.
  bool IsLinkAvailable(const std::string& company) const;

  engine::Routine LinkThirdParty(std::string company, Reply reply);
  engine::Routine UnLinkThirdParty(std::string company, Reply reply);

 private:
  struct Company;
  static const Company& Named(const std::string& name);

  void Begin();
  void End(const Company& company, const std::string& textKey, bool isDone, const Reply& reply);
};

}  // namespace login
