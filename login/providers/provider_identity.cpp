#include "login/providers/provider_identity.h"

#include "core/described.h"
#include "engine/ask.h"

namespace login {
namespace {

using engine::Identity, engine::Result, engine::Status;

// Facebook's answer to a question about the player.
struct Picture {
  struct Image {
    bool is_silhouette = true;
    std::string url;
    FIELDS(is_silhouette, url)
  } data;
  FIELDS(data)
};
struct Friend {
  std::string id, name;
  Picture picture;
  FIELDS(id, name, picture)
};
struct Friends {
  std::vector<Friend> data;
  FIELDS(data)
};
struct GraphAnswer {
  std::string name, email;
  Friends friends;
  FIELDS(name, email, friends)
};

}  // namespace

void ProviderIdentity::AskFacebook(std::vector<std::string> permissions, Reply reply) {
  Ask(&Get<engine::FacebookDoor>(), std::move(permissions), true, std::move(reply));
}
void ProviderIdentity::AskGoogle(Reply reply) { Ask(&Get<engine::GoogleDoor>(), {}, false, std::move(reply)); }
void ProviderIdentity::AskApple(Reply reply) { Ask(&Get<engine::AppleDoor>(), {}, false, std::move(reply)); }

engine::Routine ProviderIdentity::Ask(engine::SignInDoor* door, std::vector<std::string> permissions,
                                      bool isCurrentEnough, Reply reply) {
  if (!door->IsReady()) co_await engine::Ask(*door, &engine::SignInDoor::Start);
  if (!door->IsReady()) {
    reply.Fail(Status::Unavailable, "The sign-in there cannot start");
    co_return;
  }
  if (const auto current = door->Current(); current && isCurrentEnough) {
    reply.Succeed(*current);
    co_return;
  }
  const Result<Identity> person = co_await engine::Ask(*door, &engine::SignInDoor::SignIn, permissions);
  if (person && (!door->Current() || person.Data.Token.empty()))
    reply.Fail(Status::Unavailable, "Nobody is signed in there");
  else
    reply(person);
}

void ProviderIdentity::SignOut() {
  for (engine::SignInDoor* door : std::initializer_list<engine::SignInDoor*>{
           &Get<engine::FacebookDoor>(), &Get<engine::GoogleDoor>(), &Get<engine::AppleDoor>()})
    if (door->IsReady() && door->Current()) door->SignOut();
  friends::FacebookFriends::Forget();
}

void ProviderIdentity::AskFacebookData(const std::string& fields, engine::Reply<FacebookData> reply) {
  Get<engine::FacebookDoor>().Ask(
      "me?fields=" + fields,
      {this, [reply](const Result<std::string>& answer) {
         if (!answer) return reply.Fail(answer.Code, answer.Error);
         GraphAnswer said;
         if (!core::FromJson(answer.Data, said)) return reply.Fail(Status::DataLoss, "The answer cannot be read");
         FacebookData data{said.name, said.email, {}};
         for (const auto& one : said.friends.data) {
           const auto& picture = one.picture.data;
           data.Friends.push_back({one.name, one.id, picture.is_silhouette ? std::string() : picture.url});
         }
         reply.Succeed(std::move(data));
       }});
}

}  // namespace login
