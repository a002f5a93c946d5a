// What waits for a player at the fair: who wants to be a friend, and letters.
#include "localportal/accounts/accounts.h"
#include "quillongames/api/friends/friends.rpc.h"
#include "quillongames/api/messaging/messaging.rpc.h"

namespace localportal {
namespace {

using namespace quillongames::api;

constexpr const char* Neighbours[] = {"Abuela Pili", "Marco_77"};

const Serves waiting([](Portal& portal) {
  OnSignedIn<rpc::Friends::GetFriendRequests>(portal, [](const Account&, const friends::GetFriendRequestsRequest&) {
    friends::GetFriendRequestsResponse response;
    for (const char* name : Neighbours) {
      auto& neighbour = *response.add_received();
      neighbour.set_username(name);
      neighbour.set_partner(friends::PARTNER_VJ);
    }
    return response;
  });
  OnSignedIn<rpc::Messaging::CountUnreadMessages>(portal,
                                                  [](const Account&, const messaging::CountUnreadMessagesRequest&) {
                                                    messaging::CountUnreadMessagesResponse response;
                                                    response.set_count(1);  // the portal's welcome
                                                    return response;
                                                  });
});

}  // namespace
}  // namespace localportal
