// A player's account over its whole life, in the whole app: guest, registered, signed out and back again.
#include "social/settings/account_life.h"

#include <algorithm>

#include "core/storage/player_pref_service.h"
#include "engine/key_fence.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "quillongames/api/login/registration.rpc.h"

using namespace stage::literals;

namespace {

struct AccountStory : social::AccountLife {
  std::string UserId() { return stage.Get<net::SessionService>().UserId(); }
  int64_t Chips() { return stage.Get<profile::UserSessionData>().Chips; }
};

}  // namespace

TEST_F(AccountStory, ChipsAndPlayerStayTheSameWhateverTheWayIn) {
  Enter();
  const std::string player = UserId();
  const int64_t chips = Chips();
  EXPECT_FALSE(stage.Get<login::MobileDirector>().IsShown()) << "A newcomer plays at once";
  Enter();
  EXPECT_EQ(UserId(), player);

  GoTo("BTN_SETTINGS");
  stage.Shot("settings");
  RegisterGuest("ana2024", "Secreto1", "ana@example.com");
  EXPECT_EQ(UserId(), player);
  EXPECT_FALSE(stage.Get<net::SessionService>().IsGuest());
  EXPECT_GE(Chips(), chips);
  GoTo("BTN_SETTINGS");
  GoTo("BTN_LinkGO");
  EXPECT_FALSE(stage.IsOpen("RewardScene")) << "The chips were for registering";
  EXPECT_EQ(Chips(), stage.Portal().Get<localportal::Accounts>().Named("ana2024")->Chips);
  GoTo("BTN_Close");

  GoTo("BTN_SETTINGS");
  GoTo("BTN_Logout");
  stage.Shot("sign out");
  GoTo("BTN_Decline");
  EXPECT_TRUE(stage.IsOpen("SettingsScene")) << "Who stays is back where they were";
  GoTo("BTN_Logout");
  stage.Get<engine::KeyFences>().GoBackTo(&TheLobby(), false);  // as a game does whose player is called to their turn
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene") || stage.IsOpen("SettingsScene"));
  constexpr auto Asked = core::PlayerPrefUtils::AskedAccountsKey;
  stage.Get<core::PlayerPrefService>().SetString(
      Asked, R"([{"Wanted":{"Type":"Veltra","Username":"ana2024","Password":"Secreto1"}}])");
  SignOut();
  EXPECT_FALSE(stage.Get<core::PlayerPrefService>().HasKey(Asked)) << "The next guest would be signed in as her";
  EXPECT_TRUE(stage.Find("BTN_AlreadyRegistered"));
  EXPECT_EQ(UserId(), "") << "What is chosen here is nobody's";

  AskForLetter("ana@example.com");
  FollowLetter();
  ChoosePassword("Nuevo1clave");
  EXPECT_EQ(UserId(), player);

  GoTo("BTN_SETTINGS");
  GoTo("BTN_LinkFB");
  GoTo("BTN_Close");
  SignOut();
  stage.Click("BTN_RegisterWithFacebook");
  WaitForLobby();
  EXPECT_EQ(UserId(), player);
  EXPECT_GE(Chips(), chips);

  GoTo("BTN_SETTINGS");
  GoTo("BTN_LinkFB");
  stage.Shot("how to disconnect");
  EXPECT_TRUE(stage.Shows("1. Sign out\n2. Sign in with Google\n3. Disconnect Facebook here"));
  GoTo("BTN_Success");
  GoTo("BTN_Close");
  SignOut();
  stage.Click("BTN_RegisterWithGoogle");
  WaitForLobby();
  GoTo("BTN_SETTINGS");
  GoTo("BTN_LinkFB");
  GoTo("BTN_Success");
  EXPECT_EQ(UserId(), player);
  const auto proofs = stage.Portal().Get<localportal::Accounts>().ProofsOf(std::stoll(player));
  EXPECT_EQ(std::ranges::count(proofs, "facebook"), 0);
}

// The portal has done it, and its answer comes when nobody waits any more.
TEST_F(AccountStory, AGuestWhomACompanyMadeAPlayerLateIsOneInTheApp) {
  for (const bool hasGoneOn : {false, true}) {
    stage.ChangeDevice();
    Enter();
    const int64_t chips = Chips();
    stage.Portal().Switches().Delay(rpc::Register::ConvertGuest::Path, 25);
    GoTo("BTN_SETTINGS");
    GoTo(hasGoneOn ? "BTN_LinkGO" : "BTN_LinkFB");
    stage.Run(20_s);
    EXPECT_TRUE(stage.Get<net::SessionService>().IsGuest());
    if (hasGoneOn) {
      GoTo("BTN_Close");
      Build("Ballomar");
      OpenBingo();
      stage.Run(6_s);
      EXPECT_FALSE(stage.Get<net::SessionService>().IsGuest());
      EXPECT_TRUE(IsGameOpen()) << "it is played to its end";
      TheLobby().CloseCurrentGame();
    }
    WaitForLobby();
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("RewardScene"); }));
    GoTo("BTN_Close");
    stage.Run(1_s);
    EXPECT_EQ(Chips(), chips + 10'000);
    GoTo("BTN_SETTINGS");
    stage.Shot("settings");
    EXPECT_FALSE(stage.Find("BTN_GuestToUser"));
  }
}
