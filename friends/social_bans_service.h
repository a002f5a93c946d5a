#pragma once
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "iam/api/banning/v1/banning.pb.h"

namespace friends {

using OnCheckBansResponse = engine::Result<iam::api::banning::v1::CheckBansResponse>;

// What moderators keep the player from. Bans that begin or end while the app runs arrive by themselves;
// profile::UserSessionData knows those that hold.
class SocialBansService : public engine::Service {
 public:
  // Of one resource: "game:parchis", "chat:veltra".
  void CheckMbaaSBans(const std::string& resource, engine::Reply<iam::api::banning::v1::CheckBansResponse> reply);
  // Of the whole portal and of a game, by any of its names: from chatting, speaking and playing. When it answers, the
  // session data know what could be learnt.
  void CheckAllMbaaSBans(const std::string& game, engine::Reply<engine::Nothing> reply);
};

}  // namespace friends
