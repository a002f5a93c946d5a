// Too poor for a table: through the shop and to the seat, in the whole app.
#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/lobby.rpc.h"

using namespace stage::literals;
using core::SceneUtils;

namespace {

constexpr int64_t SmallPack = 27'500, LargestPack = 750'000;

struct TooFewChips : portal::LobbyStory {
  void GoTo(const std::string& game, const std::string& language = "en") {
    stage.Portal().Get<localportal::Residents>().Wake();
    Offer({"1-lobby", "2-popups", "3-bonuses"});
    EnterLobbyOf(game, language);
  }
  void HaveOnly(int64_t chips) {
    auto& accounts = stage.Portal().Get<localportal::Accounts>();
    const auto player = *accounts.WithId(stage.Get<net::SessionService>().UserId());
    accounts.Pay(player.Id, chips - player.Chips);
    Send(portal::OnBalanceUpdated{.Balance = chips});
    stage.Run(2_s);
  }
  void GoToTheShop() {
    stage.RunUntil([&] { return stage.IsOpen(SceneUtils::OutOfChipsPopupScene); });
    stage.Run(1_s);
    stage.Shot("too few");
    stage.Click("BTN_OutOfChips");
    stage.RunUntil([&] { return stage.IsOpen(SceneUtils::PaymentsScene); });
    stage.Run(1_s);
    stage.Shot("shop");
  }
  void Buy(const std::string& pack) {
    stage.Click(pack);
    stage.RunUntil([&] { return stage.IsOpen("TillScene"); });
    stage.Run(1_s);
    stage.Click("BTN_Pay");
    stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); });
    stage.Run(1_s);
    stage.Click("BTN_Collect");
    stage.RunUntil([&] { return !stage.IsOpen(SceneUtils::RewardScene); });
  }
  bool IsSeated() { return stage.IsOpen("RummyScene") && !stage.IsOpen(SceneUtils::LobbiesScene); }
  int64_t Chips() { return stage.Get<profile::UserSessionData>().Chips; }
};

}  // namespace

TEST_F(TooFewChips, TheShopLeadsToTheSeat) {
  GoTo("rummy");
  HaveOnly(10);
  stage.Click("BTN_Play");
  GoToTheShop();
  stage.Portal().Switches().Delay(rpc::Lobby::ListGroups::Path, 3);
  Buy("BTN_Pack0");
  stage.RunUntil([&] { return IsSeated(); }, 20_s);
  stage.Run(5_s);
  stage.Shot("at the table");
  EXPECT_FALSE(stage.IsOpen(SceneUtils::LiveOpsPopupScene)) << "thanks would cover the cards";
  EXPECT_GT(Chips(), LargestPack / 2);
}

TEST_F(TooFewChips, WhoeverLeavesTheShopStaysInTheLobby) {
  GoTo("rummy", "de");
  HaveOnly(10);
  stage.Click("BTN_Play");
  GoToTheShop();
  stage.Click("BTN_ClosePopup");
  stage.Run(1_s);
  HaveOnly(100'000);
  stage.Run(5_s);
  stage.Shot("back");
  EXPECT_FALSE(IsSeated());
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsSeated(); }, 20_s);
}

TEST_F(TooFewChips, AtTheTableTheShopLeadsBackToTheBet) {
  GoTo("roulette");
  stage.Click("BTN_Autoplay");
  stage.RunUntil([&] { return stage.IsOpen("RouletteTableScene") && !stage.IsOpen(SceneUtils::LobbiesScene); }, 20_s);
  stage.Run(3_s);
  HaveOnly(3);
  stage.Click("SPOT_17");
  GoToTheShop();
  Buy("BTN_Pack4");
  stage.Run(3_s);
  stage.Shot("back at the table");
  EXPECT_FALSE(stage.IsOpen(SceneUtils::LiveOpsPopupScene));
  EXPECT_EQ(Chips(), SmallPack + 3);
  EXPECT_TRUE(stage.IsOpen("RouletteTableScene"));
}
