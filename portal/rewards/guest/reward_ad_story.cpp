#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/doors/sign_in.h"
#include "login/new_accounts.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/rewards/guest/reward_ad_controller.h"
#include "portal/rewards/guest/sign_up_reward.h"
#include "quillongames/api/login/login.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace portal;

namespace {

struct GuestOffer : stage::Story, engine::Owner {
  GuestOffer() {
    Player = stage::SignIn(stage).UserId;
    stage.Get<login::RememberedAccount>().StoreGuest();
    stage.Get<core::UiBus>().On<OnSessionFinished>(this, [this](const auto&) { ++Finished; });
  }
  std::string Player;
  int Finished = 0;
};

}  // namespace

TEST_F(GuestOffer, MakesTheGuestAPlayerOfAnotherCompany) {
  stage.Open<RewardAdController>();
  stage.Run(1_s);
  stage.Shot("Spanish");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Get<engine::PlayFacebook>().AnswerNext(engine::Status::Cancelled);
  stage.Click("BTN_ConnectFacebook");
  stage.Run(0.2_s);
  EXPECT_EQ(Finished, 0);
  EXPECT_EQ(stage.Get<login::RememberedAccount>().Read().Type, "Guest");
  stage.Click("BTN_ConnectFacebook");
  stage.Run(0.5_s);
  EXPECT_EQ(Finished, 1);
  EXPECT_EQ(stage.Get<login::RememberedAccount>().Read().Type, "Facebook");
  EXPECT_FALSE(stage.IsOpen("RewardAdScene")) << "the app starts anew";
}

TEST_F(GuestOffer, AsksBeforeAGuestGoesOnAsSomebodyElse) {
  stage.Open<RewardAdController>();
  stage.Run(0.5_s);
  stage.Click("BTN_ConnectFacebook");
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Get<login::RememberedAccount>().Read().Type, "Facebook");

  // The same person plays as a guest on another device.
  stage.ChangeDevice();
  const std::string guest = stage::SignIn(stage).UserId;
  ASSERT_NE(guest, Player);
  stage.Get<login::RememberedAccount>().StoreGuest();
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  const auto playsAs = [&] { return stage.Get<net::SessionService>().UserId(); };
  stage.Open<RewardAdController>();
  stage.Run(0.5_s);
  stage.Click("BTN_ConnectFacebook");
  stage.Run(1_s);
  stage.Shot("asks");
  EXPECT_EQ(playsAs(), guest);
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_EQ(playsAs(), guest);
  EXPECT_FALSE(stage.Get<engine::FacebookDoor>().Current()) << "the guest is nobody there";
  EXPECT_EQ(stage.Get<login::RememberedAccount>().Read().Type, "Guest");
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("CONNECT_FAILED")));

  const auto agree = [&] {
    stage.Click("BTN_ConnectFacebook");
    stage.Run(1_s);
    stage.Portal().Switches().Fail(rpc::Login::Login::Path, engine::Status::Unavailable, 99);
    stage.Click("BTN_Success");
  };
  agree();
  EXPECT_TRUE(
      stage.RunUntil([&] { return bool(stage.Shows(shell::MobileLocalization::Get("SOMETHING_WRONG"))); }, 30_s));
  stage.Shot("the line has failed");
  EXPECT_EQ(playsAs(), guest);
  stage.Run(5_s);
  agree();
  stage.Portal().Switches().Clear();
  stage.Run(3_s);
  EXPECT_EQ(playsAs(), Player);
}

TEST_F(GuestOffer, ShowsTheChipsForSigningUpToNobodyElse) {
  stage.Get<SignUpReward>();
  stage.Get<login::NewAccounts>().OnConverted();  // late, and the player signs out
  std::string other;
  stage.Get<net::LoginService>().LoginGuest("a-guest-with-a-proof-of-another-kind",
                                            {this, [&](const net::OnLogin& answer) { other = answer.Data.UserId; }});
  stage.RunUntil([&] { return !other.empty(); });
  ASSERT_NE(other, Player);
  const auto enter = [&] {
    stage.Get<core::UiBus>().Send(OnLobbyInitialized());
    stage.Run(3_s);
    return stage.IsOpen("RewardScene");
  };
  EXPECT_FALSE(enter());
  ASSERT_EQ(stage::SignIn(stage).UserId, Player);
  EXPECT_TRUE(enter());
}
