#pragma once
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/doors/sign_in.h"
#include "engine/routine.h"
#include "friends/facebook_friends.h"

namespace login {

struct FacebookData {
  std::string Name, Email;
  std::vector<friends::FBFriend> Friends;
};

// Asks other companies who the player is there: to sign in with that account, to link it, or to make it a guest's own.
// Always answers. A player who turned back is Cancelled; where the company's part of the app cannot start, or says in
// the end that nobody is signed in, it is Unavailable.
class ProviderIdentity : public engine::Service {
 public:
  using Reply = engine::Reply<engine::Identity>;

  // Who is signed in there already is not asked again. Gives user id and token.
  void AskFacebook(std::vector<std::string> permissions, Reply reply);
  // What that player shares, for example "name" or "name,email".
  void AskFacebookData(const std::string& fields, engine::Reply<FacebookData> reply);
  void AskGoogle(Reply reply);
  void AskApple(Reply reply);

  // From all of them, and forgets what they told of others.
  void SignOut();

 private:
  engine::Routine Ask(engine::SignInDoor* door, std::vector<std::string> permissions, bool isCurrentEnough,
                      Reply reply);
};

}  // namespace login
