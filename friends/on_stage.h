#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/configuration/remote_config_service.h"
#include "core/lobby_events.h"
#include "engine/doors/remote_values.h"
#include "friends/presence_friend_service.h"
#include "friends/presence_session.h"
#include "localportal/people/residents.h"
#include "localportal/social/friendships.h"
#include "localportal/social/visitor.h"
#include "net/session_service.h"
#include "stage/sign_in.h"

namespace friends {

// A player in the lobby, on a portal whose residents rest unless they are woken.
struct FriendsStory : stage::Story {
  using Residents = localportal::Residents;
  using Friendships = localportal::Friendships;

  void Enter(bool speaksV2 = false) {
    People().All();  // they move in when somebody looks
    static_cast<engine::PlayRemoteValues&>(stage.Get<engine::RemoteValues>()).Given =
        engine::Result<engine::RemoteValues::Answer>::Success(
            {speaksV2 ? R"({"presence_friends_v2": true})" : "{}", "Remote"});
    stage::SignIn(stage);
    stage.RunUntil([&] { return stage.Get<core::RemoteConfigService>().IsInitialized(); });
    stage.Get<core::UiBus>().Send(core::OnLobbyInitialized());
    stage.RunUntil([&] { return Session().IsReady(); });
  }

  // Waits for a call's answer: `Ask<T>([&](auto reply) { service.Get(reply); })`.
  template <class Response>
  engine::Result<Response> Ask(const std::function<void(engine::Reply<Response>)>& ask) {
    struct : engine::Owner {
    } player;
    std::optional<engine::Result<Response>> heard;
    ask({&player, [&](const engine::Result<Response>& answer) { heard = answer; }});
    stage.RunUntil([&] { return heard.has_value(); });
    return heard.value_or(engine::Result<Response>());
  }

  PresenceSession& Session() { return stage.Get<PresenceSession>(); }
  PresenceFriendService& Friends() { return stage.Get<PresenceFriendService>(); }
  Friendships& Graph() { return stage.Portal().Get<Friendships>(); }
  Residents& People() { return stage.Portal().Get<Residents>(); }
  int64_t Me() { return std::stoll(stage.Get<net::SessionService>().UserId()); }
  int64_t Id(const std::string& resident) { return People().Named(resident).Id; }
  std::string IdText(const std::string& resident) { return std::to_string(Id(resident)); }
  void Befriend(const std::string& resident) {
    Graph().Ask(Id(resident), Me());
    Graph().Accept(Me(), Id(resident));
  }

  template <class People>
  static std::vector<std::string> NamesOf(const People& people) {
    std::vector<std::string> names;
    for (const auto& one : people) names.push_back(one.Username);
    return names;
  }
};

}  // namespace friends
