#pragma once
#include <string>

#include "friends/presence_session.h"
#include "localportal/people/residents.h"
#include "localportal/social/friendships.h"
#include "net/session_service.h"
#include "portal/lobby/lobby_on_stage.h"

namespace social {

// A player in the lobby, among people who do only what the story says.
struct AmongPeople : portal::LobbyStory {
  void Arrive(const std::string& language = "es") {
    Enter({}, language);
    stage.RunUntil([&] { return stage.Get<friends::PresenceSession>().IsReady(); });
  }
  void GoTo(const char* button) {
    stage.Click(button);
    stage.Run({1});
  }

  localportal::Residents& People() { return stage.Portal().Get<localportal::Residents>(); }
  localportal::Friendships& Graph() { return stage.Portal().Get<localportal::Friendships>(); }
  int64_t Me() { return std::stoll(stage.Get<net::SessionService>().UserId()); }
  int64_t Id(const std::string& resident) { return People().Named(resident).Id; }
  void Befriend(const std::string& resident) {
    Graph().Ask(Id(resident), Me());
    Graph().Accept(Me(), Id(resident));
  }
};

}  // namespace social
