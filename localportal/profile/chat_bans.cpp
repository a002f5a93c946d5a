#include "localportal/profile/chat_bans.h"

#include "localportal/accounts/accounts.h"
#include "quillongames/api/social/bans/bans.rpc.h"

namespace localportal {
namespace {

using namespace quillongames::api::social::bans;

const Serves chatBans([](Portal& portal) {
  OnSignedIn<rpc::SocialBans::UserBans>(portal, [&portal](const Account&, const UserBansRequest& request) {
    UserBansResponse response;
    auto& bans = *response.mutable_user_bans();
    bans.set_user_id(request.user_id());
    for (const auto& ban : portal.Get<ChatBans>().Of[request.user_id()]) *bans.add_bans() = ban;
    return response;
  });
});

}  // namespace
}  // namespace localportal
