#pragma once
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/doors/sign_in.h"
#include "engine/routine.h"

namespace login {

// Who the player is at another company: for signing in with that account, linking it, or making it a guest's own.
// Always answers, also where the company's part of the app cannot start: then as Unavailable. A player who turned back
// is Cancelled.
class ProviderIdentity : public engine::Service {
 public:
  using Reply = engine::Reply<engine::Identity>;

  // Who is signed in there already is not asked again. Facebook tells the name and e-mail only by AskFacebookData.
  void AskFacebook(std::vector<std::string> permissions, Reply reply);
  void AskGoogle(Reply reply);
  void AskApple(Reply reply);

  void SignOutEverywhere();

 private:
  engine::Routine Ask(engine::SignInDoor* door, std::vector<std::string> permissions, bool reusesCurrent, Reply reply);
};

}  // namespace login
