// A player's account over its whole life, in the whole app: guest, registered, signed out and back again.
#include "core/storage/player_pref_service.h"
#include "localportal/accounts/accounts.h"
#include "login/director/mobile_director.h"
#include "net/session_service.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"

using namespace stage::literals;

namespace {

struct AccountLife : portal::LobbyStory {
  std::string UserId() { return stage.Get<net::SessionService>().UserId(); }
  int64_t Chips() { return stage.Get<profile::UserSessionData>().Chips; }
  void GoTo(const char* button) {
    stage.Click(button);
    stage.Run(1_s);
  }
  // The app starts anew by itself, up to the lobby.
  void WaitForLobby() {
    stage.RunUntil([] { return portal::TheLobbyController::Instance() == nullptr; });
    stage.RunUntil([] { return portal::TheLobbyController::Instance() != nullptr; });
    stage.Run(2_s);
  }
  // As the device does when the player touches a link in a letter.
  void FollowLetter() {
    const std::string letter = stage.Portal().Get<localportal::Accounts>().Letters().back().Text;
    stage.Device().Arguments = {letter.substr(letter.find("veltrajuegos:"))};
    stage.Restart();
    stage.Scenes().Window().show();
    stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.RunUntil([&] { return stage.Find("FLD_RepeatPassword") != nullptr; });
    stage.Run(1_s);
  }
  void SignOut() {
    GoTo("BTN_SETTINGS");
    GoTo("BTN_Logout");
    GoTo("BTN_Decline");
    stage.RunUntil([&] { return stage.Get<login::MobileDirector>().IsShown(); });
    stage.Run(1_s);
  }
};

}  // namespace

TEST_F(AccountLife, ChipsAndPlayerStayTheSameWhateverTheWayIn) {
  Enter();
  const std::string player = UserId();
  const int64_t chips = Chips();
  EXPECT_FALSE(stage.Get<login::MobileDirector>().IsShown()) << "A newcomer plays at once";
  Enter();
  EXPECT_EQ(UserId(), player);

  GoTo("BTN_SETTINGS");
  stage.Shot("settings");
  GoTo("BTN_GuestToUser");
  stage.Click("TGL_Terms");
  GoTo("BTN_Register");
  stage.Type("FLD_Username", "ana2024");
  stage.Type("FLD_Password", "Secreto1");
  stage.Type("FLD_Email", "ana@example.com");
  stage.Click("BTN_Register");
  WaitForLobby();
  EXPECT_EQ(UserId(), player);
  EXPECT_FALSE(stage.Get<net::SessionService>().IsGuest());
  EXPECT_GE(Chips(), chips);

  GoTo("BTN_SETTINGS");
  GoTo("BTN_Logout");
  stage.Shot("sign out");
  GoTo("BTN_Success");
  EXPECT_TRUE(stage.IsOpen("SettingsScene")) << "Who stays is back where they were";
  GoTo("BTN_Close");
  SignOut();
  EXPECT_TRUE(stage.Find("BTN_AlreadyRegistered"));

  GoTo("BTN_AlreadyRegistered");
  GoTo("BTN_ForgotPassword");
  stage.Type("FLD_Email", "ana@example.com");
  GoTo("BTN_Reset");
  FollowLetter();
  stage.Type("FLD_Password", "Nuevo1clave");
  stage.Type("FLD_RepeatPassword", "Nuevo1clave");
  stage.Click("BTN_Reset");
  WaitForLobby();
  EXPECT_EQ(UserId(), player);

  GoTo("BTN_SETTINGS");
  GoTo("BTN_LinkFB");
  GoTo("BTN_Close");
  SignOut();
  stage.Click("BTN_RegisterWithFacebook");
  WaitForLobby();
  EXPECT_EQ(UserId(), player);
  EXPECT_GE(Chips(), chips);
}
