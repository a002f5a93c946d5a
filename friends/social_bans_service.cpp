#include "friends/social_bans_service.h"

#include "friends/own_request.h"
#include "iam/api/banning/v1/banning.rpc.h"
#include "net/send.h"
#include "profile/user_session_data.h"

namespace friends {

using namespace iam::api::banning::v1;

void SocialBansService::CheckMbaaSBans(const std::string& resource, engine::Reply<CheckBansResponse> reply) {
  CheckBansRequest request;
  request.set_resource_id(resource);
  auto& player = *request.add_consumers();
  player.set_id(OwnId());
  player.set_known(Consumer::TYPE_PROFILE);
  net::Send<rpc::Banning::CheckBans>(this, "[SocialBansServiceMobile] Error CheckMbaaSBans: ", request,
                                     net::Metadata::RandomlySharded(), std::move(reply), {.To = net::Backend::Chat});
}

void SocialBansService::CheckAllMbaaSBans(const std::string& game, engine::Reply<engine::Nothing> reply) {
  const auto left = std::make_shared<int>(0);
  for (const std::string kind : {"chat:", "mute:", "game:"})
    for (const std::string& scope : {std::string("veltra"), profile::UserSessionData::GetGameBanedName(game)}) {
      ++*left;
      CheckMbaaSBans(kind + scope, {this, [left, reply](const OnCheckBansResponse& answer) {
                                      for (const auto& ban : answer.Data.bans())
                                        Get<profile::UserSessionData>().AddMbaaSBan(ban);
                                      if (--*left == 0) reply.Succeed({});
                                    }});
    }
}

}  // namespace friends
