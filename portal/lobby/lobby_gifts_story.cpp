// What live-ops gives players who come to the lobby.
#include <gmock/gmock.h>

#include "core/game_manager.h"
#include "localportal/accounts/accounts.h"
#include "localportal/liveops/bonuses.h"
#include "login/new_accounts.h"
#include "net/introduction.h"
#include "net/register_service.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/hubs/popups_manager.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "quillongames/api/liveops/liveops.rpc.h"
#include "shell/scene_management.h"

using namespace stage::literals;

namespace {

struct LobbyGifts : portal::LobbyStory {
  // To bingo and back.
  void PlayAGame() {
    OpenBingo();
    stage.Run(1_s);
    TheLobby().CloseCurrentGame();
    stage.Run(6_s);
  }
};

}  // namespace

TEST_F(LobbyGifts, LearnsThatTheFreeChipsAreCollectedAlready) {
  Enter();
  ASSERT_TRUE(stage.Find("BTN_FREECHIPS"));
  auto& portal = stage.Portal();
  const auto me = *portal.Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId());
  localportal::Bonuses::Grant elsewhere;
  elsewhere.mutable_resource()->set_type("chips");
  elsewhere.mutable_resource()->set_amount(500);
  portal.Get<localportal::Bonuses>().Sign(elsewhere, me.Id, "hourly");
  ASSERT_FALSE(portal.Get<localportal::Bonuses>().Claim(me, elsewhere));
  Send(portal::OnHourlyBonusCollected{});
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_FREECHIPS"));
}

TEST_F(LobbyGifts, TakesAGiftBackThatWasNotPaid) {
  Offer({"1-lobby", "2-popups"});
  Enter();
  const auto& shown = stage.Get<profile::UserSessionData>().Chips;
  const int64_t before = shown;
  stage.RunUntil([&] { return stage.IsOpen("RewardScene"); });
  stage.Portal().Switches().Fail(rpc::LiveOps::Callback::Path, engine::Status::PermissionDenied, 99);
  stage.Run(0.5_s);
  stage.Click("BTN_Close");
  EXPECT_GT(shown, before);
  stage.Run(2_s);
  EXPECT_EQ(shown, before);
}

TEST_F(LobbyGifts, HandsOverWhatSigningUpIsWorth) {
  Enter();
  const auto& session = stage.Get<profile::UserSessionData>();
  const auto guest = net::GetGuestCredentials(stage.Get<engine::Device>().Id());
  const auto ask = [&](const net::RegisterService::Converted& reply) {
    stage.Get<net::RegisterService>().ConvertGuest({guest.Username, guest.Password}, "ana2024", "Secreto1", {}, reply);
  };
  stage.Get<login::NewAccounts>().Convert({.Type = "Veltra", .Username = "ana2024", .Password = "Secreto1"}, ask, {});
  stage.RunUntil([&] { return !stage.Get<net::SessionService>().IsGuest(); });
  stage.Get<core::GameManager>().ReLaunchApp();
  stage.RunUntil([&] { return stage.IsOpen("RewardScene"); });
  stage.Run(0.6_s);
  stage.Shot("signed up");
  EXPECT_TRUE(stage.Shows("5.000"));
  const int64_t before = session.Chips;
  stage.Click("BTN_Close");
  stage.Run(3_s);
  EXPECT_EQ(session.Chips, before + 5000);
  EXPECT_EQ(session.Chips,
            stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips);
}

TEST_F(LobbyGifts, AsksForARatingOnceChipsAreBoughtAtHome) {
  struct Rating : portal::IRateApp {
    bool IsAvailable(const std::string& point, const shell::Callback<>&) override {
      Asked.push_back(point);
      return false;
    }
    std::vector<std::string> Asked;
  };
  Enter();
  const auto& rating = static_cast<Rating&>(stage.App().Put<portal::IRateApp>(std::make_unique<Rating>()));
  Send(portal::OnIAPRewardCollected{});
  stage.Run(1_s);
  EXPECT_THAT(rating.Asked, testing::IsEmpty()) << "the player looks at the chips first";
  stage.Run(3_s);
  EXPECT_THAT(rating.Asked, testing::ElementsAre("AfterPayment"));

  auto& isByOffer = stage.Get<portal::ShopVisit>().IsFromOfferButton;
  isByOffer = true;
  Send(portal::OnIAPRewardCollected{});
  stage.Run(5_s);
  isByOffer = false;
  Build("Ballomar");
  stage.Click(BingoTile());
  stage.RunUntil([&] { return IsGameOpen(); });
  Send(portal::OnIAPRewardCollected{});
  stage.Run(5_s);
  EXPECT_THAT(rating.Asked, testing::SizeIs(1));
}

TEST_F(LobbyGifts, OpensThePrizeOfTheDayOnceADay) {
  Offer({"1-lobby", "3-bonuses"});
  const auto midnight = std::chrono::ceil<std::chrono::days>(stage.Loop().Utc());
  stage.Loop().SetUtc(midnight - std::chrono::seconds(80));
  Enter();
  stage.RunUntil([&] { return stage.IsOpen("DailyBonusScene"); });
  stage.Run(1_s);
  stage.Shot("wheel");
  stage.RunUntil([&] { return !stage.IsOpen("DailyBonusScene"); });  // a newcomer's turns by itself
  Build("Ballomar");
  stage.Click(BingoTile());
  stage.RunUntil([&] { return IsGameOpen(); });
  stage.Run(4_s);
  EXPECT_FALSE(stage.IsOpen("ProgressiveDailyBonusScene")) << "over a game";
  Send(portal::OnGameReady{portal::GameIds::Bingo});
  TheLobby().CloseCurrentGame();
  stage.RunUntil([&] { return stage.IsOpen("ProgressiveDailyBonusScene"); });
  stage.Run(2_s);
  stage.Click("BTN_Collect");
  stage.Run(2_s);
  stage.Click("BTN_Continue");
  stage.RunUntil([&] { return !stage.IsOpen("ProgressiveDailyBonusScene"); });
  stage.Run(1_s);
  stage.Click(BingoTile());
  stage.Run(3_s);
  TheLobby().CloseCurrentGame();
  stage.Run(5_s);
  EXPECT_FALSE(stage.IsOpen("DailyBonusScene") || stage.IsOpen("ProgressiveDailyBonusScene"));

  // A new day begins while they are there.
  stage.RunUntil([&] { return stage.IsOpen("DailyBonusScene"); }, 90_s);
  EXPECT_GE(stage.Loop().Utc(), midnight);
}

TEST_F(LobbyGifts, OffersThePrizeOfTheDayAgainThatALostLineKeptBack) {
  Offer({"1-lobby", "3-bonuses"});
  Enter();
  stage.RunUntil([&] { return stage.IsOpen("DailyBonusScene"); });
  auto& switches = stage.Portal().Switches();
  switches.Fail("", engine::Status::Unavailable, 999);
  stage.RunUntil([&] { return stage.IsOpen("ProgressiveDailyBonusScene"); });
  stage.Run(2_s);
  stage.Click("BTN_Collect");
  stage.RunUntil([&] { return !stage.IsOpen("ProgressiveDailyBonusScene"); }, 60_s);
  stage.Run(30_s);
  switches.Clear();
  for (const char* prize : {"DailyBonusScene", "ProgressiveDailyBonusScene"})
    stage.RunUntil([&] { return stage.IsOpen(prize); }, 60_s);
}

// A gift can be for the third time that the player sees the lobby.
TEST_F(LobbyGifts, KeepsAGiftForALaterVisit) {
  Offer({"1-lobby"},
        "show_popup { title: 'For you' buttons { text: 'OK' operation { show_videoads_and_collect { step: 2 } } } }");
  Enter();
  Build("Ballomar");
  stage.Run(5_s);
  for (int visit = 1; visit <= 2; ++visit) {
    EXPECT_EQ(stage.Get<shell::SceneManagement>().OpenModulesCount(), 0) << visit;
    PlayAGame();
  }
  EXPECT_GT(stage.Get<shell::SceneManagement>().OpenModulesCount(), 0);
}

TEST_F(LobbyGifts, AVideoOpensTheMysteryGiftOnce) {
  const auto comesAfterAGame = [&] {
    Offer({"1-lobby", "2-popups"});
    Enter();
    for (int i = 0; i < 15; ++i, stage.Run(1_s))
      for (const char* button : {"BTN_Close", "BTN_Decline"})
        if (stage.Find(button)) stage.Click(button);
    Build("Ballomar");
    PlayAGame();
    return stage.IsOpen("MisteryGiftScene");
  };
  ASSERT_TRUE(comesAfterAGame());
  stage.Shot("mystery gift");
  const auto chips = [&] {
    return stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips;
  };
  const int64_t before = chips();
  stage.Click("CollectButton");
  stage.RunUntil([&] { return stage.IsOpen("RewardScene"); }, 60_s);
  stage.Run(1_s);
  stage.Shot("opened");
  EXPECT_EQ(chips(), before + 3000);
  EXPECT_FALSE(comesAfterAGame());
}

TEST_F(LobbyGifts, OpensThePrizeOfTheDayAfterWhateverElseWasDue) {
  for (const char* operation : {"open_url_link { url: 'https://veltra.test' }", "load_iap {}",
                                "purchase { product { price_point { product_id: 'gone' } } }"}) {
    SCOPED_TRACE(operation);
    Offer({"1-lobby", "3-bonuses"}, operation);
    Enter();
    stage.Run(4_s);
    if (stage.Find("BTN_Success")) stage.Click("BTN_Success");
    stage.RunUntil([&] { return stage.IsOpen("DailyBonusScene"); }, 10_s);
  }
}

TEST_F(LobbyGifts, AnInvitationThatWasAnsweredDoesNotComeBackTheSameDay) {
  const auto invitations = [&] {
    Offer({"1-lobby", "2-popups"});
    Enter();
    int seen = 0;
    const double end = stage.Loop().RealTime() + 20;
    while (stage.Loop().RealTime() < end) {
      if (stage.Find("BTN_Collect")) stage.Click("BTN_Collect");
      if (stage.IsOpen("LiveOpsPopupScene") && stage.Find("BTN_Decline")) {
        ++seen;
        stage.Run(1_s);
        stage.Click("BTN_Decline");
      }
      stage.Run(1_s);
    }
    return seen;
  };
  EXPECT_EQ(invitations(), 1);
  EXPECT_EQ(invitations(), 0);
  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(24));
  EXPECT_EQ(invitations(), 1) << "to the other game";
}
