#include "social/friends/friendship_answers.h"

#include <algorithm>

#include "core/event_bus.h"
#include "friends/presence_friend_service.h"
#include "friends/presence_session.h"
#include "net/lower.h"
#include "portal/hud/neighbours.h"
#include "profile/profile_service.h"
#include "social/people/names.h"

namespace social {

using friends::PresenceFriendService;

namespace {

std::string NameOfAsker(const std::string& userId) {
  for (const auto& one : engine::App::Current().Get<friends::PresenceSession>().GetFriendRequests())
    if (one.UserId == userId) return one.Username;
  return {};
}

template <class Response>
engine::Reply<Response> TellingAnswer(const char* done, const char* failed, const std::string& userId) {
  auto& service = engine::App::Current().Get<PresenceFriendService>();
  return {&service, [done, failed, name = NameOfAsker(userId)](const engine::Result<Response>& answer) {
            if (answer) engine::App::Current().Get<core::UiBus>().Send(portal::OnFriendRequestAction{});
            Tell(answer, done, failed, name);
          }};
}

}  // namespace

void AcceptFriendship(const std::string& userId) {
  TrackDeed("feature.friends.request_accept");
  engine::App::Current().Get<PresenceFriendService>().AcceptFriendRequest(
      userId,
      TellingAnswer<friends::social::AcceptFriendshipResponse>("FRIEND_ADDED"_text, "FRIEND_ADDED_ERROR"_text, userId));
}

void DeclineFriendship(const std::string& userId) {
  TrackDeed("feature.friends.request_decline");
  engine::App::Current().Get<PresenceFriendService>().DeclineFriendRequest(
      userId, TellingAnswer<friends::social::RejectFriendshipResponse>("FRIEND_DECLINED"_text,
                                                                       "FRIEND_DECLINED_ERROR"_text, userId));
}

void AskForFriendship(const std::string& name, const std::string& userId, std::function<void(bool isSent)> done) {
  auto& app = engine::App::Current();
  const std::string id = userId;
  for (const auto& one : app.Get<friends::PresenceSession>().GetSentFriendRequests())
    if (one.UserId == id || net::Lower(one.Username) == net::Lower(name)) {
      Tell("FRIEND_SENT"_text, true, name);
      if (done) done(true);
      return;
    }
  auto& service = app.Get<PresenceFriendService>();
  const auto told = [name, done = std::move(done)](const friends::OnSentFriendRequestResponse& answer) {
    if (answer) TrackDeed("feature.friends.request_send");
    Tell(answer ? "FRIEND_SENT"_text : WhyNotAsked(answer), answer.Ok, name);
    if (done) done(answer.Ok);
  };
  service.SendFriendRequest(id.empty() ? name : id, {&service, told});
}

void EndFriendship(const std::string& name, const std::string& userId) {
  auto& service = engine::App::Current().Get<PresenceFriendService>();
  service.DeclineFriendRequest(userId, {&service, [name](const friends::OnRejectFriendRequestResponse& answer) {
                                          Tell(answer, "FRIEND_REMOVED"_text, "FRIEND_REMOVED_ERROR"_text, name);
                                        }});
}

}  // namespace social
