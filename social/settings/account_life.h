#pragma once
#include <string>

#include "localportal/accounts/accounts.h"
#include "login/director/mobile_director.h"
#include "portal/lobby/lobby_on_stage.h"

namespace social {

// A player in the whole app whose account goes through all that can happen to one.
struct AccountLife : portal::LobbyStory {
  void GoTo(const char* button) {
    stage.Click(button);
    stage.Run({1});
  }
  // The app starts anew by itself, up to the lobby.
  void WaitForLobby() {
    stage.RunUntil([] { return portal::TheLobbyController::Instance() == nullptr; });
    stage.RunUntil([] { return portal::TheLobbyController::Instance() != nullptr; });
    stage.Run({2});
  }
  void RegisterGuest(const std::string& name, const std::string& password, const std::string& email) {
    GoTo("BTN_GuestToUser");
    stage.Click("TGL_Terms");
    GoTo("BTN_Register");
    stage.Type("INP_Username", name);
    stage.Type("INP_Password", password);
    stage.Type("INP_Email", email);
    stage.Click("BTN_Register");
    WaitForLobby();
    stage.RunUntil([&] { return stage.IsOpen("RewardScene"); });  // for signing up
    GoTo("BTN_Close");
    stage.Run({1});
  }
  void SignOut() {
    GoTo("BTN_SETTINGS");
    GoTo("BTN_Logout");
    GoTo("BTN_Success");
    stage.RunUntil([&] { return stage.Get<login::MobileDirector>().IsShown(); });
    stage.Run({1});
  }
  void AskForLetter(const std::string& email) {
    GoTo("BTN_AlreadyRegistered");
    GoTo("BTN_ForgotPassword");
    stage.Type("INP_Email", email);
    GoTo("BTN_Reset");
  }
  // As the device does when the player touches a link in a letter.
  void FollowLetter() {
    const std::string letter = stage.Portal().Get<localportal::Accounts>().Letters().back().Text;
    stage.Device().Arguments = {letter.substr(letter.find("veltrajuegos:"))};
    stage.Restart();
    AtRestart();
    stage.Scenes().Window().show();
    stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.RunUntil([&] { return stage.Find("INP_RepeatPassword") != nullptr; });
    stage.Run({1});
  }
  void ChoosePassword(const std::string& password) {
    stage.Type("INP_Password", password);
    stage.Type("INP_RepeatPassword", password);
    stage.Click("BTN_Reset");
    WaitForLobby();
  }
};

}  // namespace social
