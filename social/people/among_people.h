#pragma once
#include <string>

#include "engine/control.h"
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
  void GoTo(const std::string& button) {
    stage.Click(button);
    stage.Run({1});
  }

  // One of several controls of the same name.
  void Choose(const char* control, int index) {
    auto* one = qobject_cast<engine::Control*>(stage.Find(control));
    ASSERT_TRUE(one) << "there is no " << control;
    one->select(index);
    stage.Run({0.5});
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
