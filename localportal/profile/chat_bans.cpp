/*
 * Tells players of their own bans from the portal's chats, as ChatBans holds them in memory;
 * whoever has none gets an empty list, and an empty entry in the map.
 */
#include "localportal/profile/chat_bans.h"

#include "localportal/accounts/accounts.h"
#include "quillongames/api/social/bans/bans.rpc.h"

namespace localportal {
namespace {

using namespace quillongames::api::social::bans;

const Serves chatBans([](Portal& portal) {
  OnOwn<rpc::SocialBans::UserBans>(portal, [&portal](const Account& who, const UserBansRequest&) {
    UserBansResponse response;
    auto& bans = *response.mutable_user_bans();
    bans.set_user_id(who.IdText());
    for (const auto& ban : portal.Get<ChatBans>().Of[who.IdText()]) *bans.add_bans() = ban;
    return response;
  });
});

}  // namespace
}  // namespace localportal
