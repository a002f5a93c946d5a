// The tables whose rounds run by the clock, in the whole app: from a link to a seat, and back to the lobby.
#include "engine/doors/sign_in.h"
#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "portal/lobby/neighbours.h"
#include "portal/rewards/guest/guest_conversion.h"
#include "profile/user_session_data.h"
#include "quillongames/api/login/login.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/table_controller.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

struct Casino : portal::LobbyStory {
  void Open(const std::string& game, const std::string& play, const std::string& scene, int64_t chips = 0) {
    stage.Portal().Get<localportal::Residents>().Wake();
    Enter(portal::LinkToGame(game));
    if (chips) {
      auto& accounts = stage.Portal().Get<localportal::Accounts>();
      const auto me = accounts.WithId(stage.Get<net::SessionService>().UserId())->Id;
      stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = *accounts.Pay(me, chips)});
    }
    stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene); });
    stage.Run(1_s);
    stage.Shot("rooms");
    stage.Click(play);
    stage.RunUntil([&] { return stage.IsOpen(scene) && !stage.IsOpen(core::SceneUtils::LobbiesScene); }, 10_s);
    stage.Run(3_s);
  }
  // With time enough to think about leaving.
  bool CanBet() {
    const auto* table = stage.Scenes().FindComponent<tables::TableController>();
    return table && table->property("mayBet").toBool() && table->property("turnLeft").toDouble() > 8;
  }
  int64_t Chips() { return stage.Get<profile::UserSessionData>().Chips; }
  int64_t ChipsAtThePortal() {
    return stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips;
  }
  // The line breaks for so long that the table gives up, and comes back only in the lobby.
  void LoseTheLine(const std::string& scene) {
    stage.Portal().Switches().Fail({}, engine::Status::Unavailable, 100'000);
    stage.Portal().CutStreams();
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 180_s));
    stage.Run(1_s);
    stage.Shot("the line is lost");
    stage.Click("BTN_Success");
    ASSERT_TRUE(
        stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(scene); }, 30_s));
    stage.Run(5_s);
    stage.Shot("lobby without a line");
    EXPECT_FALSE(stage.Find("BTN_HIDE_HUD")) << "the bar is still the table's";
    EXPECT_FALSE(stage.Find("BTN_CHAT"));
    stage.Portal().Switches().Clear();
    stage.Run(8_s);
    stage.Shot("lobby");
  }
  // Nobody is asked whether they want their seat back: there is always one.
  void ComeBackToRounds(const std::string& game, const std::string& play, const std::string& scene,
                        const std::string& bet) {
    Open(game, play, scene);
    stage.Click(bet);
    stage.Run(1_s);
    LoseTheLine(scene);
    EXPECT_EQ(Chips(), ChipsAtThePortal());
    stage.Click(play);
    stage.RunUntil([&] { return stage.IsOpen(scene) && !stage.IsOpen(core::SceneUtils::LobbiesScene); }, 10_s);
    stage.Run(1_s);
    stage.Shot("back at the table");
    stage.Run(47_s);
    stage.Shot("and on");
    EXPECT_EQ(Chips(), ChipsAtThePortal());
    GoHome(scene);
  }
  // Home, from the table to its lobby and from there to the portal's.
  void GoHome(const std::string& scene) {
    stage.Click("BTN_Home");
    stage.Run(0.6_s);
    if (stage.IsOpen("QuestionScene")) stage.Click("BTN_Success");
    stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(scene); });
    stage.Run(1_s);
  }
};

}  // namespace

TEST_F(Casino, ChipsGoToTheRouletteBoardAndComeBack) {
  Open("roulette", "BTN_Autoplay", "RouletteTableScene");
  const int64_t before = Chips();
  stage.Click("SPOT_17");
  stage.Run(1_s);
  stage.Shot("bet");
  EXPECT_EQ(Chips(), before - 5);
  stage.Click("BTN_Undo");
  stage.Run(1_s);
  EXPECT_EQ(Chips(), before);
  GoHome("RouletteTableScene");
  stage.Click("BTN_Autoplay");
  stage.RunUntil([&] { return stage.IsOpen("RouletteTableScene"); }, 10_s);
}

// Wherever they go: the question has promised it.
TEST_F(Casino, WhoeverLeavesTheRouletteBoardTakesTheirChipsAlong) {
  const std::string scene = "RouletteTableScene";
  Open("roulette", "BTN_Autoplay", scene);
  const int64_t before = Chips();
  const auto me = stage.Get<net::SessionService>().UserId();
  const auto portals = [&] { return stage.Portal().Get<localportal::Accounts>().WithId(me)->Chips; };
  const auto betAndGo = [&](const std::function<void()>& go) {
    ASSERT_TRUE(stage.RunUntil([&] { return CanBet(); }, 90_s));
    stage.Click("SPOT_17");
    stage.Run(1_s);
    ASSERT_EQ(portals(), before - 5);
    go();
    stage.Run(0.6_s);
    ASSERT_TRUE(stage.Shows(shell::MobileLocalization::Get("ROUL_EXIT_FREE")));
    stage.Click("BTN_Success");
  };
  struct : engine::Owner {
  } friends;
  std::optional<bool> goes;
  betAndGo([&] { Send(portal::OnCheckPendingActionsToJoinGame{{&friends, [&](bool leaves) { goes = leaves; }}}); });
  ASSERT_TRUE(stage.RunUntil([&] { return goes.has_value(); }, 5_s));
  EXPECT_TRUE(*goes);
  EXPECT_EQ(portals(), before) << "to a friend";

  betAndGo([&] { stage.Click("BTN_Home"); });
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen(scene); }, 10_s));
  EXPECT_EQ(portals(), before) << "home";

  stage.Run(1_s);
  stage.Click("BTN_Autoplay");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen(scene); }, 10_s));
  stage.Run(3_s);
  betAndGo([&] { TheLobby().Logout(false); });
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen(scene); }, 10_s));
  EXPECT_EQ(portals(), before) << "out of the account";
}

TEST_F(Casino, AGuestLeavesATableForAnotherAccountOnlyIfAsked) {
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto ana = accounts.Create("ana2024", false);
  accounts.AddProof(ana.Id, "google", "ana's token");
  const std::string scene = "RouletteTableScene";
  Open("roulette", "BTN_Autoplay", scene);
  stage.Get<engine::PlayGoogle>().Be({.UserId = "7", .Name = "Ana", .Email = {}, .Token = "ana's token"});
  const auto playsAs = [&] { return stage.Get<net::SessionService>().UserId(); };
  const auto guest = playsAs();
  const auto guests = [&] { return accounts.WithId(guest)->Chips; };
  const int64_t before = guests();
  ASSERT_TRUE(stage.RunUntil([&] { return CanBet(); }, 90_s));
  stage.Click("SPOT_17");
  stage.Run(1_s);
  ASSERT_EQ(guests(), before - 5);
  const auto goOnAsAna = [&] {
    stage.Get<portal::GuestConversion>().Start("Google", {});
    stage.Run(1_s);
    stage.Shot("asks");
    EXPECT_EQ(playsAs(), guest);
    stage.Click("BTN_Success");
    stage.Run(1_s);
  };
  const auto isAskedToLeave = [&] { return stage.Shows(shell::MobileLocalization::Get("ROUL_EXIT_FREE")); };
  goOnAsAna();
  ASSERT_TRUE(isAskedToLeave());
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_EQ(playsAs(), guest);
  EXPECT_TRUE(stage.IsOpen(scene));
  EXPECT_FALSE(stage.Get<engine::GoogleDoor>().Current());

  stage.Portal().Switches().Fail(rpc::Login::Login::Path, engine::Status::Unauthenticated);
  goOnAsAna();
  EXPECT_FALSE(isAskedToLeave()) << "for nothing";
  EXPECT_EQ(playsAs(), guest);
  EXPECT_TRUE(stage.IsOpen(scene));
  EXPECT_EQ(guests(), before - 5) << "the bet stands";

  goOnAsAna();
  ASSERT_TRUE(isAskedToLeave());
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return playsAs() == ana.IdText(); }, 10_s));
  EXPECT_EQ(guests(), before) << "the guest has left the table";
  ASSERT_TRUE(stage.RunUntil([&] { return portal::TheLobbyController::IsAtHome() && !stage.IsOpen(scene); }, 10_s));
  EXPECT_EQ(playsAs(), ana.IdText());
}

TEST_F(Casino, AnAnimalTakesChipsOnceTheBetStands) {
  Open("jogodobicho", "BTN_Play", "BichoScene");
  const int64_t before = Chips();
  stage.Click("ANIMAL_3");
  stage.Run(1_s);
  stage.Shot("bet");
  EXPECT_EQ(Chips(), before - 10);
  GoHome("BichoScene");
}

TEST_F(Casino, RoundAfterRoundTheBalanceIsThatOfThePortal) {
  Open("roulette", "BTN_Autoplay", "RouletteTableScene");
  stage.Click("CHIP_50");
  for (int spot : {5, 17, 23, 32}) stage.Click("SPOT_" + std::to_string(spot));
  stage.Click("BTN_Auto");
  for (int round = 0; round < 5; ++round) {
    stage.Run(35_s);
    EXPECT_EQ(Chips(), ChipsAtThePortal()) << "in round " << round;
  }
  GoHome("RouletteTableScene");
}

TEST_F(Casino, MatchAfterMatchTheBalanceIsThatOfThePortal) {
  Open("jogodobicho", "BTN_Play", "BichoScene");
  for (int animal : {1, 5, 9, 13, 17, 21, 25}) stage.Click("ANIMAL_" + std::to_string(animal));
  stage.Click("TGL_Auto");
  for (int match = 0; match < 5; ++match) {
    stage.Run(47_s);
    EXPECT_EQ(Chips(), ChipsAtThePortal()) << "in match " << match;
  }
  GoHome("BichoScene");
}

TEST_F(Casino, PokerKeepsTheSeatOfWhoLostTheLine) {
  Open("poker", "BTN_Autoplay", "PokerTable", 400'000'000);
  const std::string table = stage.Get<tables::GroupService>().currentGroupId;
  stage.Run(20_s);
  stage.Shot("before");
  LoseTheLine("PokerTable");
  ASSERT_TRUE(stage.IsOpen("QuestionScene"));
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil(
      [&] { return stage.IsOpen("PokerTable") && !stage.IsOpen(core::SceneUtils::LobbiesScene); }, 10_s));
  stage.Run(1_s);
  stage.Shot("back at the table");
  EXPECT_EQ(stage.Get<tables::GroupService>().currentGroupId, table);
  stage.Run(20_s);
  stage.Shot("and on");
  EXPECT_EQ(Chips(), ChipsAtThePortal());
  GoHome("PokerTable");
  EXPECT_EQ(Chips(), ChipsAtThePortal());
}

TEST_F(Casino, RouletteGoesOnForWhoLostTheLine) {
  ComeBackToRounds("roulette", "BTN_Autoplay", "RouletteTableScene", "SPOT_17");
}

TEST_F(Casino, JogoDoBichoGoesOnForWhoLostTheLine) {
  ComeBackToRounds("jogodobicho", "BTN_Play", "BichoScene", "ANIMAL_3");
}
