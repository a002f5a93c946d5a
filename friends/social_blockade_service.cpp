#include "friends/social_blockade_service.h"

#include "friends/events.h"
#include "friends/own_request.h"
#include "net/send.h"
#include "quillongames/api/social/blockade/blockade.rpc.h"

namespace friends {
namespace {

template <class Method>
void ChangeBlockade(SocialBlockadeService& service, const char* failure, const std::string& playerId, bool isBlocked,
                    engine::Reply<typename Method::Response> reply) {
  net::Send<Method>(&service, failure, Own<typename Method::Request>(playerId), net::Metadata::RandomlySharded(),
                    {&service,
                     [playerId, isBlocked, reply](const engine::Result<typename Method::Response>& answer) {
                       if (answer) engine::App::Current().Get<core::UiBus>().Send(OnUserBlockade{playerId, isBlocked});
                       reply(answer);
                     }},
                    net::ByHand("muting " + playerId));
}

}  // namespace

void SocialBlockadeService::Block(const std::string& playerId, engine::Reply<blockade::BlockResponse> reply) {
  ChangeBlockade<rpc::SocialBlockade::Block>(*this, "[SocialBlockadeServiceMobile] Error Block: ", playerId, true,
                                             std::move(reply));
}
void SocialBlockadeService::Unblock(const std::string& playerId, engine::Reply<blockade::UnblockResponse> reply) {
  ChangeBlockade<rpc::SocialBlockade::Unblock>(*this, "[SocialBlockadeServiceMobile] Error Unblock: ", playerId, false,
                                               std::move(reply));
}
void SocialBlockadeService::ListBlocked(engine::Reply<blockade::ListBlockedResponse> reply) {
  net::Send<rpc::SocialBlockade::ListBlocked>(
      this, "[SocialBlockadeServiceMobile] Error ListBlocked: ", Own<blockade::ListBlockedRequest>(),
      net::Metadata::RandomlySharded(), std::move(reply), {.Tries = net::Retry::WithPause()});
}

}  // namespace friends
