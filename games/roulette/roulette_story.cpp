// Rounds of roulette on the real screen, among the portal's residents.
#include <gmock/gmock.h>

#include <cmath>

#include "core/navigation.h"
#include "core/scene_utils.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "portal/lobby/neighbours.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "roulette/roulette_table_controller.h"
#include "shell/texts/mobile_localization.h"
#include "stage/peer.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

using rules::roulette::SpotOn;

class AtRoulette : public stage::Story {
 protected:
  void SitDown(bool isWatching = false) {
    stage::SignIn(stage);
    auto& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    auto& all = portal.Get<localportal::Tables>();
    all.Seeds = rules::Chance(7);
    all.Whims = rules::Chance(7);
    m_id = all.Search("roulette", {}).front()->Id();
    Enter(isWatching);
  }
  void Enter(bool isWatching = false) {
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(m_id, {});
    tables::group::JoinRequest request;
    request.set_group_id(m_id);
    if (isWatching)
      groups.LocateGroup(m_id, {}, true, true);
    else
      groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == m_id; });
    const auto opening = stage.Get<core::INavigationService>().LoadScene("RouletteTableScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    m_table = engine::Scenes::FindIn<roulette::RouletteTableController>(opening.Loaded());
    ASSERT_TRUE(m_table);
    stage.Run(1_s);
  }
  const roulette::State& Now() const { return m_table->Now(); }
  void Bet(std::vector<int> numbers) {
    stage.Click("SPOT_" + std::to_string(SpotOn(std::move(numbers))));
    stage.Run(0.3_s);
  }
  bool Is(roulette::State::Stage state) {
    return stage.RunUntil([&] { return Now().Is == state; });
  }
  int64_t Staked() { return roulette::SumOf(Now().StakesOf(m_table->Me())); }

  std::string m_id;
  roulette::RouletteTableController* m_table = nullptr;
};

TEST_F(AtRoulette, ChipsAreLaidAndTakenBack) {
  SitDown();
  ASSERT_TRUE(Now().MayPlay()) << "a newcomer among residents need not wait";
  stage.Shot("place your bets");
  Bet({17});
  Bet({17, 20});
  stage.Click("CHIP_100");
  Bet({13, 14, 15});
  Bet({25, 26, 28, 29});
  EXPECT_EQ(Staked(), 210);
  stage.Click("BTN_Undo");
  stage.Run(0.3_s);
  EXPECT_EQ(Staked(), 110);
  stage.Click("BTN_Erase");
  Bet({17});
  EXPECT_EQ(Staked(), 105);
  stage.Click("CHIP_25");
  stage.Click("BTN_Track");
  stage.Run(1_s);
  stage.Shot("racetrack");
  Is(roulette::State::Stage::Wheeling);
  EXPECT_EQ(Staked(), 105);
  stage.Run(0.8_s);
  stage.Shot("no more bets");
  stage.Run(3_s);
  stage.Shot("wheel");
  Is(roulette::State::Stage::Paid);
  stage.Run(2.5_s);
  stage.Shot("winners");
  const auto* wheel = stage.Find("WHEEL");
  const double lies = std::fmod(wheel->property("ball").toDouble() - wheel->property("turn").toDouble() + 3600, 360);
  EXPECT_NEAR(lies, rules::roulette::PocketOf(Now().Number) * 360.0 / 37, 0.1) << "the ball lies in another pocket";
  Is(roulette::State::Stage::Betting);
  stage.Run(2.5_s);
  stage.Click("BTN_Repeat");
  stage.Run(0.5_s);
  EXPECT_EQ(Staked(), 105);
  stage.Shot("repeated");
}

TEST_F(AtRoulette, ANewcomerSitsDownFromTheLobbyAndGoesBack) {
  stage::SignIn(stage);
  stage.Portal().Get<localportal::Residents>().Wake();
  stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(portal::liveops_api::GAME_TYPE_ROULETTE);
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::LobbiesScene);
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene); });
  stage.Run(1_s);
  stage.Shot("lobby");
  stage.Click("BTN_Autoplay");
  stage.RunUntil([&] { return stage.IsOpen("RouletteTableScene"); }, 10_s);
  m_table = stage.Scenes().FindComponent<roulette::RouletteTableController>();
  stage.Run(2_s);
  EXPECT_GE(Now().Players.size(), 3u);
  ASSERT_TRUE(Now().MayPlay());
  Bet({17});
  stage.Click("BTN_Home");  // chips lie on the table: it asks
  stage.Run(0.5_s);
  ASSERT_TRUE(stage.IsOpen("InGamePopupScene"));
  stage.Shot("question");
  stage.Click("BTN_Decline");
  stage.Run(0.5_s);
  stage.Click("BTN_Clear");
  stage.Run(0.5_s);
  stage.Click("BTN_Home");
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen("RouletteTableScene"); });
}

TEST_F(AtRoulette, ARefusedBetComesBack) {
  SitDown();
  stage.Portal().Switches().Fail(rpc::Roulette::Bet::Path, engine::Status::FailedPrecondition, 1);
  Bet({17});
  stage.Run(0.5_s);
  EXPECT_EQ(roulette::SumOf(m_table->Mine()), 0);
  stage.Portal().Switches().Clear();
  stage.Portal().Switches().LoseAnswer(rpc::Roulette::Bet::Path);
  Bet({17});
  stage.Run(3_s);
  EXPECT_EQ(roulette::SumOf(m_table->Mine()), 5) << "its answer got lost, and it counts once";
}

TEST_F(AtRoulette, TheBoardGrowsUnderAHeldFinger) {
  SitDown();
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  const QPointF at = stage.Find("SPOT_29")->mapToScene({0, 0});
  const auto touch = [&](QEvent::Type type, Qt::MouseButtons buttons) {
    QMouseEvent event(type, at, at, Qt::LeftButton, buttons, Qt::NoModifier);
    QCoreApplication::sendEvent(&stage.Scenes().Window(), &event);
  };
  touch(QEvent::MouseButtonPress, Qt::LeftButton);
  stage.Run(1.2_s);
  stage.Shot("held");
  touch(QEvent::MouseButtonRelease, Qt::NoButton);
  stage.Run(0.5_s);
  EXPECT_EQ(Staked(), 5);
  stage.Click("BTN_Limits");
  stage.Run(0.5_s);
  stage.Shot("limits");
  stage.Click("BTN_CloseLimits");
  stage.Run(0.5_s);
  stage.Click("BTN_Track");
  stage.Click("BTN_Auto");
  Is(roulette::State::Stage::Wheeling);
  stage.Portal().Get<localportal::Tables>().Find(m_id)->CutLineOf(m_table->Me());
  stage.Run(0.5_s);
  stage.Shot("lost line");
  stage.Run(4_s);
  stage.Shot("back");
  Is(roulette::State::Stage::Betting);
  stage.Run(1_s);
  EXPECT_EQ(Staked(), 5) << "by itself";
  stage.Shot("german");
}

TEST_F(AtRoulette, WhoJoinsOthersWaitsForTheNextRound) {
  stage::SignIn(stage);
  auto& portal = stage.Portal();
  portal.Get<localportal::Residents>().Wake();
  m_id = portal.Get<localportal::Tables>().Search("roulette", {}).front()->Id();
  stage::Peer somebody(portal.Address(), "friend-0123456789abcdef0123456789abcdef", [] {});
  stage.RunUntil([&] { return !somebody.Id().empty(); });
  tables::group::WatchRequest watch;
  watch.set_group_id(m_id);
  watch.set_player_id(somebody.Id());
  somebody.Watch<rpc::Grouping::Watch>(
      watch, [](const auto&) {}, [](auto) {});
  tables::group::JoinRequest join;
  join.set_group_id(m_id);
  join.set_player_id(somebody.Id());
  somebody.Call<rpc::Grouping::Join>(join);
  stage.Run(8_s);
  Enter();
  EXPECT_TRUE(Now().LooksOn());
  stage.Shot("wait");
  Bet({17});
  EXPECT_EQ(Staked(), 0);
  Is(roulette::State::Stage::Paid);
  Is(roulette::State::Stage::Betting);
  stage.Run(2.5_s);
  Bet({17});
  EXPECT_EQ(Staked(), 5);
}

TEST_F(AtRoulette, RoundsGoOnForWhoWatches) {
  SitDown(true);
  stage.Run(6_s);
  stage.Shot("watching");
  EXPECT_FALSE(stage.Find("BTN_Undo"));
  Is(roulette::State::Stage::Paid);
}

}  // namespace
