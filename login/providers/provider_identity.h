#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "engine/doors/sign_in.h"
#include "engine/routine.h"

namespace login {

// The player's friends at Facebook who play here: records of FBFriend with ";" between them. It lies in
// engine::Preferences and not with the account, since it speaks of other people.
constexpr const char* FacebookFriendsKey = "FacebookFriends";
struct FBFriend {
  std::string name, id;
  std::string pictureUrl;  // empty if there is no picture of their own
  FIELDS(name, id, pictureUrl)
};
struct FacebookData {
  std::string Name, Email;
  std::vector<FBFriend> Friends;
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
