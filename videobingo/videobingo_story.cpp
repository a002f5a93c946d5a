// The machine in the whole app, with the mouse alone.
#include "localportal/accounts/database.h"
#include "localportal/tracking/tracking.h"
#include "portal/events.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "quillongames/api/videobingo/video_bingo.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "tables/pieces/travelling_chips_controller.h"
#include "videobingo/machine_on_stage.h"

using namespace stage::literals;
using localportal::videobingo::Round;
using videobingo::AtVideoBingo;

namespace {

constexpr uint64_t NextBallIsBingo = 322088;  // the first seed whose only extra ball of use comes at once

}  // namespace

TEST_F(AtVideoBingo, AMatchIsPlayedFromTheTileToItsEnd) {
  Open();
  stage.Shot("machine");
  stage.Click("BTN_More");
  stage.Click("DPN_Bet");
  stage.Run(0.5_s);
  stage.Shot("all bets");
  stage.Click("DPN_Bet_9");
  stage.Run(0.5_s);
  EXPECT_EQ(Told("bet"), 50);
  stage.Click("BTN_Help");
  stage.Run(0.5_s);
  stage.Shot("help");
  stage.Click("BTN_HelpNext");
  stage.Run(0.5_s);
  stage.Shot("bonus patterns");
  stage.Click("BTN_HelpNext");
  stage.Run(0.5_s);
  stage.Shot("patterns");
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  Prepare(HasOffer);
  stage.Click("TGL_Turbo");
  stage.Click("BTN_SETTINGS");
  stage.Run(0.5_s);
  stage.Press(Qt::Key_Space);
  stage.Run(0.5_s);
  EXPECT_EQ(Phase(), "ready") << "the settings lie over it";
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  stage.Press(Qt::Key_Space);
  stage.Run(2_s);
  stage.Shot("balls fall");
  Await("offer");
  stage.Click("BTN_Extra");
  Await("offer");
  stage.Shot("an extra ball");
  stage.Click("BTN_Help");
  stage.Run(0.5_s);
  stage.Click("BTN_HelpNext");
  stage.Click("BTN_HelpNext");
  stage.Run(0.5_s);
  stage.Shot("what cards still need");
  stage.Click("BTN_Close");
  auto* rightEnd = new QQuickItem(stage.Find("BTN_Finish"));
  rightEnd->setObjectName("right end");
  rightEnd->setPosition({rightEnd->parentItem()->width() - 10, 50});
  stage.DoubleClick("right end");
  stage.RunUntil([&] { return Phase() == "ready"; });
  stage.Press(Qt::Key_Space);
  EXPECT_EQ(Phase(), "ready") << "\"Play\" has only just come";
  Await("ready");
  EXPECT_FALSE(Told("isAutomatic").toBool()) << "its switch has come there";
  stage.Shot("collected");
  EXPECT_EQ(Told("won"), 0);
  EXPECT_EQ(Shown(), AtThePortal().Chips);
  stage.Click("BTN_Home");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("VideoBingoScene"); }, 10_s));
}

// What suits somebody's chips may be far more than they want to stake.
TEST_F(AtVideoBingo, BeginsWithTheLastStakeIfThatIsLower) {
  Open();
  Give(1'000'000);
  Open();
  EXPECT_GT(Told("bet").toInt(), 100);
  stage.Click("DPN_Bet");
  stage.Run(0.5_s);
  stage.Click("DPN_Bet_8");
  stage.Run(0.5_s);
  Prepare(IsPlain);
  for (const char* card : {"BTN_Turn0", "BTN_Turn1"}) stage.Click(card);
  stage.Click("BTN_Play");
  Await("ready");
  Open();
  EXPECT_EQ(Told("bet"), 50) << "100 on half of the cards";
  Give(-Shown() + 500);
  Open();
  EXPECT_EQ(Told("bet"), 5) << "too few chips for it now";
}

TEST_F(AtVideoBingo, ANewcomerIsLedThroughAMatch) {
  OpenAsItIs("de");
  EXPECT_EQ(Told("lesson"), "play");
  stage.Shot("play");
  stage.Click("BTN_Play");
  for (int ball = 0; ball < 3; ++ball) {
    Await("offer");
    stage.Shot("extra balls");
    stage.Click("BTN_Extra");
  }
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("VideoBingoRecordsScene"); }, 60_s));
  stage.Run(2_s);
  stage.Shot("records");
  TakeRecords();
  Await("offer");
  stage.Shot("collect");
  EXPECT_EQ(stage.Find("BTN_Finish")->property("rank"), "primary") << "another ball would cost chips";
  stage.Click("BTN_Finish");
  Await("ready");
  stage.Shot("help");
  stage.Click("BTN_Help");
  stage.Run(0.5_s);
  stage.Shot("close");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_EQ(Told("lesson"), "");
  EXPECT_TRUE(stage.Portal().Get<localportal::VideoBingo>().IsTaught(AtThePortal()));
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtVideoBingo, ABonusPatternBringsRecords) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare([](const Round& round, bool hasBonus, bool) { return hasBonus && round.Offers() == Round::Offer::None; });
  stage.Click("BTN_Play");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("VideoBingoRecordsScene"); }, 60_s));
  stage.Run(2_s);
  TakeRecords();
  stage.Run(2_s);
  stage.Shot("records");
  Await("ready");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtVideoBingo, RecordsAreDraggedWhereAMachineWantsIt) {
  Enter("", "de");
  auto& records = stage.Open<videobingo::VideoBingoRecordsController>(
      {.Prizes = {500, 1250, 12'500}, .Picks = 2, .AreDragged = true});
  stage.Run(2_s);
  const auto won = [&] { return records.property("sum").toInt(); };
  stage.Click("BTN_Record0");  // a touch is not enough
  stage.Drag("BTN_Record1", {960, 600});
  stage.Run(1_s);
  EXPECT_EQ(won(), 0);
  stage.Drag("BTN_Record1", {700, 920});
  stage.Run(1_s);
  EXPECT_EQ(won(), 500);
  stage.Drag("BTN_Record0", {700, 920});  // the next one is free
  stage.Run(1_s);
  EXPECT_EQ(won(), 1750);
  stage.Shot("records on their turntables");
  stage.Drag("BTN_Record2", {1200, 920});
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("VideoBingoRecordsScene"); }, 20_s));
}

TEST_F(AtVideoBingo, ALuckyBallGetsItsNumberFromThePlayer) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare([](const Round& round, bool, bool) { return round.Offers() == Round::Offer::FirstLucky; });
  stage.Click("BTN_Play");
  Await("offer");
  stage.Shot("a lucky ball");
  stage.Click("BTN_Place3");
  Await("lucky");
  stage.Shot("any number");
  stage.Click("BTN_Best");
  Await("offer");
  stage.Shot("the next ball costs chips");
  stage.Click("BTN_Finish");
  Await("ready");
  stage.Shot("what was not bought");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtVideoBingo, ABingoIsRevealedInSteps) {
  Open("de");
  stage.Click("TGL_Turbo");
  Give(1'000'000);
  Prepare([](const auto&...) { return true; }, NextBallIsBingo);
  stage.Click("BTN_Play");
  Await("offer");
  stage.Shot("one for bingo");
  stage.Click("BTN_Extra");
  for (int step = 0; step < 3; ++step) {
    Await("reveal");
    if (step == 0) stage.Scenes().Window().resize(2340, 1080);
    stage.Run(0.3_s);
    stage.Shot("a step");
    stage.Click("BTN_Show");
    stage.Run(0.3_s);
  }
  stage.Shot("the number");
  ASSERT_TRUE(stage.RunUntil([&] { return Told("bingo").toLongLong() > 0; }, 20_s));
  stage.Run(1_s);
  stage.Shot("a full card");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("VideoBingoRecordsScene"); }, 60_s));  // its bonus pattern, too
  stage.Run(2_s);
  TakeRecords();
  Await("offer");
  stage.Click("BTN_Finish");
  Await("ready");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtVideoBingo, AFullBarBringsTheWheel) {
  Open("de");
  stage.Click("TGL_Turbo");
  stage.Portal().Get<localportal::Database>().Run("REPLACE INTO videobingo_bars VALUES (?, 9, 1245000, '')",
                                                  {AtThePortal().Id});
  Prepare([](const Round& round, bool hasBonus, bool hitsBar) {
    return hitsBar && !hasBonus && round.Offers() == Round::Offer::None;
  });
  stage.Click("BTN_Play");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("VideoBingoWheelScene"); }, 60_s));
  stage.Run(1_s);
  stage.Shot("wheel");
  stage.Click("BTN_Spin");
  stage.Run(5.5_s);
  stage.Shot("what it brings");
  Await("ready");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtVideoBingo, PlaysByItselfUntilBallsAreOnOffer) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare(IsPlain);
  const auto first = Told("match");
  stage.Click("TGL_Auto");
  PrepareNext(HasOffer);
  ASSERT_TRUE(stage.RunUntil([&] { return Told("match") != first && Phase() == "drawing"; }, 60_s));
  stage.Shot("the next match by itself");
  Await("offer");
  EXPECT_EQ(Told("isAutomatic"), false);
  stage.Click("BTN_Extra");
  Await("offer");
  std::vector<std::string> bets;
  for (const auto& action : localportal::TrackedActions(stage.Portal()))
    if (action.action_name() == "game.videobingo.bet") bets.push_back(action.trigger());
  EXPECT_EQ(bets, (std::vector<std::string>{"BTN_AutoPlay", "", "BTN_ExtraBall"}));
}

TEST_F(AtVideoBingo, WhoWishesToGoHomePaysForNoOtherMatch) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare(IsPlain);
  const int64_t before = Shown();
  const auto stake = Told("bet").toLongLong() * 4;
  stage.Click("TGL_Auto");
  Await("drawing");
  stage.Click("BTN_Home");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }));
  EXPECT_EQ(Told("isAutomatic"), false);
  int64_t won = 0;
  const auto hasGone = [&] {
    if (!stage.IsOpen("VideoBingoScene")) return true;
    won = std::max<int64_t>(won, Told("won").toLongLong());
    return false;
  };
  EXPECT_TRUE(stage.RunUntil(hasGone, 60_s)) << "nobody answers, and then nothing is left to lose";
  stage.Run(2_s);
  EXPECT_EQ(AtThePortal().Chips, before - stake + won);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}

TEST_F(AtVideoBingo, NothingOpensOverTheQuestionWhetherToLeave) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare([](const Round& round, bool hasBonus, bool) { return hasBonus && round.Offers() == Round::Offer::None; });
  stage.Click("BTN_Play");
  Await("drawing");
  stage.Click("BTN_Home");
  stage.Run(30_s);
  EXPECT_TRUE(stage.IsOpen("QuestionScene"));
  EXPECT_FALSE(stage.IsOpen("VideoBingoRecordsScene"));
  stage.Click("BTN_Decline");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("VideoBingoRecordsScene"); }, 20_s));
}

TEST_F(AtVideoBingo, StakesNothingBehindAnOpenScreen) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare(IsPlain);
  const auto first = Told("match");
  stage.Click("TGL_Auto");
  Await("drawing");
  stage.Click("BTN_Settings");
  stage.Run(60_s);
  EXPECT_EQ(Told("match"), first);
  stage.Click("BTN_Close");
  EXPECT_TRUE(stage.RunUntil([&] { return Told("match") != first && Phase() == "drawing"; }, 20_s));
}

TEST_F(AtVideoBingo, AMatchThatThePortalHasForgottenIsDealtAnew) {
  Open("de");
  stage.Portal().Get<localportal::Database>().Run("DELETE FROM videobingo");
  stage.Click("BTN_Play");
  Await("ready");
  stage.Click("BTN_Play");
  Await("drawing");
}

TEST_F(AtVideoBingo, WhoTellsTheirGenderHereComesToTheAvatarShop) {
  Open("de");
  stage.Get<portal::OperationsConsumer>().ConsumeOperation(
      portal::OperationToOpen(portal::liveops_api::GAME_TYPE_BAZAAR, {}));
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("ChooseGenderScene"); }));
  stage.Run(1_s);
  stage.Click("TGL_Male");
  stage.Click("BTN_Continue");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("Bazaar"); }, 20_s));
}

TEST_F(AtVideoBingo, FillsAnyWindow) {
  Open("de");
  Prepare(HasOffer);
  const auto shoot = [&](const std::string& what) {
    for (const QSize size : {QSize(2340, 1080), QSize(1440, 1080), QSize(1920, 1080)}) {
      stage.Scenes().Window().resize(size);
      stage.Run(1_s);
      stage.Shot(what + " " + std::to_string(size.width()));
    }
  };
  shoot("ready");
  stage.Click("TGL_Turbo");
  stage.Click("BTN_Play");
  Await("offer");
  shoot("offer");
  stage.Scenes().Window().resize(2340, 1080);
  stage.Click("BTN_Finish");
  ASSERT_TRUE(stage.RunUntil([&] { return Told("won") == 0; }, 10_s));
  const auto* chips =
      engine::Scenes::FindIn<tables::TravellingChipsController>(stage.Scenes().Named("VideoBingoScene"));
  const auto* won = stage.Scenes().Named("VideoBingoScene")->findChild<QQuickItem*>("TXT_Win");
  EXPECT_EQ(chips->property("from").toPointF(), won->mapToScene(won->boundingRect().center()));
  stage.Run(1_s);
  stage.Shot("chips fly to the balance");
}

// Signing up starts the app anew, and nobody comes back to this match.
TEST_F(AtVideoBingo, AGuestIsToldWhatSigningUpCostsHere) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare(HasOffer);
  stage.Click("BTN_Play");
  Await("offer");
  const auto ask = [&](const char* way, const char* answer) {
    if (!stage.IsOpen("SettingsScene")) stage.Click("BTN_Settings");
    stage.Run(1_s);
    stage.Click(way);
    stage.Run(1_s);
    stage.Shot(way);
    EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("VIDEOBINGO_LEAVE"))) << way;
    stage.Click(answer);
    stage.Run(1_s);
  };
  ask("BTN_LinkGO", "BTN_Decline");
  ask("BTN_GuestToUser", "BTN_Decline");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::GuestToUserScene));
  EXPECT_EQ(Phase(), "offer");
  ask("BTN_GuestToUser", "BTN_Success");
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::GuestToUserScene));
}

TEST_F(AtVideoBingo, ACardThatIsTurnedOverSitsOut) {
  Open("de");
  stage.Click("TGL_Turbo");
  stage.Click("BTN_Turn1");
  stage.Run(0.5_s);
  stage.Shot("a card sits out");
  const int64_t before = Shown();
  stage.Click("BTN_Play");
  stage.Run(0.2_s);
  EXPECT_EQ(Shown(), before - 3 * Told("bet").toLongLong());
}

// What stands where "Turbo" and "Auto" did costs chips, or gives all balls up.
TEST_F(AtVideoBingo, BallsAreSoldByButtonsThatStay) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare(HasOffer);
  stage.Click("BTN_Play");
  const auto bought = [&] { return stage.Portal().ArrivalsOf<rpc::VideoBingo::ExtraBall>().size(); };
  ASSERT_TRUE(stage.RunUntil([&] { return Phase() == "offer"; }, 90_s));
  for (const char* late : {"BTN_Extra", "BTN_Finish"}) {
    stage.Click(late);
    EXPECT_EQ(Phase(), "offer") << late;
  }
  stage.Run(0.8_s);
  stage.DoubleClick("BTN_Extra");
  bool stay = true;
  ASSERT_TRUE(stage.RunUntil(
      [&] {
        stay &= stage.Find("BTN_Finish") && stage.Find("BTN_Extra") && !stage.Find("TGL_Auto");
        return Phase() == "offer";
      },
      30_s));
  EXPECT_TRUE(stay);
  EXPECT_EQ(bought(), 1u);
  stage.Click("BTN_Extra");  // at once
  Await("offer");
  EXPECT_EQ(bought(), 2u);
  stage.DoubleClick("BTN_Drum");
  Await("offer");
  EXPECT_EQ(bought(), 3u);
  stage.Click("BTN_Finish");
  ASSERT_TRUE(stage.RunUntil([&] { return Phase() == "ready"; }, 10_s));
  stage.Click("BTN_Play");  // where another ball was sold
  EXPECT_EQ(Phase(), "ready");
}

TEST_F(AtVideoBingo, LosesNothingWithALostAnswer) {
  Open("de");
  stage.Click("TGL_Turbo");
  Prepare(HasOffer);
  auto& switches = stage.Portal().Switches();
  const int64_t before = AtThePortal().Chips;
  const auto stake = Told("bet").toLongLong() * 4;
  switches.LoseAnswer(rpc::VideoBingo::PlayMatch::Path, 9);
  stage.Click("BTN_Play");
  Await("ready");
  stage.Shot("no answer");
  stage.Click("BTN_More");  // the stake stands until it is known
  EXPECT_EQ(Told("bet").toLongLong() * 4, stake);
  switches.Clear();
  stage.Click("BTN_Play");
  Await("offer");
  EXPECT_EQ(AtThePortal().Chips, before - stake + Told("won").toLongLong());

  switches.LoseAnswer(rpc::VideoBingo::ExtraBall::Path, 9);
  stage.Click("BTN_Extra");
  Await("offer");
  stage.Shot("a ball in doubt");
  const int64_t paid = AtThePortal().Chips;
  switches.Clear();
  stage.Click("BTN_Extra");
  Await("offer");
  EXPECT_EQ(AtThePortal().Chips, paid);
  switches.Fail(rpc::VideoBingo::Collect::Path, engine::Status::Unavailable, 9);
  switches.Fail(rpc::VideoBingo::GetMatch::Path, engine::Status::Unavailable, 9);
  stage.Click("BTN_Finish");
  Await("ready");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
  switches.Clear();
  stage.Click("BTN_Play");  // it asks for a match first
  Await("drawing");
}

TEST_F(AtVideoBingo, WhoHasTooFewChipsPlaysOnLater) {
  Open("de");
  for (int step = 0; step < 12; ++step) {
    stage.Click("BTN_Less");
    EXPECT_LE(Told("bet").toLongLong() * 4, Shown()) << "the steps lead to what can be paid";
  }
  stage.Click("DPN_Bet");
  stage.Run(0.5_s);
  stage.Click("DPN_Bet_3");  // of the dearest
  stage.Run(0.5_s);
  stage.Click("BTN_Play");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("OutOfChipsPopupScene"); }, 10_s));
  stage.Run(1_s);
  stage.Shot("too few chips");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_EQ(Phase(), "ready");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

TEST_F(AtVideoBingo, OtherMachinesBuyByThemselvesAndOfferPlainLuckyBalls) {
  Vary([](videobingo::Look& look) { look.buysByItself = true, look.areLuckyBallsWild = false; });
  Open("de");
  stage.Click("TGL_Turbo");
  Give(1'000'000);
  Prepare([](const Round& round, bool, bool) { return round.Offers() == Round::Offer::FirstLucky; });
  stage.Click("BTN_Play");
  Await("lucky");
  stage.Shot("choose at once");
  stage.Click("BTN_Best");
  ASSERT_TRUE(stage.RunUntil([&] { return Phase() == "ready"; }, 120_s));
  stage.Shot("all were bought");
  EXPECT_EQ(Shown(), AtThePortal().Chips);
}

// Two cards of five rows by five, no bonus bar, and a frame that lacks its last corner: 25 and 50.
TEST_F(AtVideoBingo, AnotherBackendHasOtherCards) {
  namespace wire = quillongames::api::videobingo;
  constexpr uint32_t Side = 5, Last = Side * Side;
  auto& portal = stage.Portal();
  portal.On<rpc::VideoBingo::GetMachines>([](const auto&, const auto&) {
    wire::GetMachinesResponse told;
    auto& machine = *told.add_machines();
    machine.set_id("SaturdayNight");
    machine.set_cards_rows(Side);
    machine.set_cards_columns(Side);
    machine.set_extra_balls_len(2);
    machine.add_allowed_bet_amounts(10);
    const auto add = [&](const char* name, uint64_t pays, std::initializer_list<std::array<uint32_t, 4>> segments) {
      auto& pattern = *machine.add_patterns();
      pattern.set_name(name);
      pattern.set_pay(pays);
      for (const auto& [row, column, toRow, toColumn] : segments) {
        auto& segment = *pattern.add_segments();
        segment.mutable_from()->set_row(row);
        segment.mutable_from()->set_column(column);
        segment.mutable_to()->set_row(toRow);
        segment.mutable_to()->set_column(toColumn);
      }
    };
    add("Line1", 3, {{0, 0, 0, 4}});
    add("Frame", 300, {{0, 0, 0, 4}, {0, 4, 4, 4}, {4, 4, 4, 0}, {4, 0, 0, 0}});
    return told;
  });
  portal.On<rpc::VideoBingo::GetMatch>([](const auto&, const auto&) {
    wire::GetMatchResponse told;
    told.mutable_match()->set_id("another");
    for (const uint32_t first : {1u, 1 + Last}) {
      auto& card = *told.mutable_match()->add_cards();
      for (uint32_t cell = 0; cell < Last; ++cell) card.add_cells()->set_number(first + cell);
    }
    return told;
  });
  portal.On<rpc::VideoBingo::PlayMatch>([](const auto&, const auto&) {
    wire::PlayMatchResponse told;
    for (uint32_t cell = 0; cell + 1 < Last; ++cell)
      if (cell < Side || cell >= Last - Side || cell % Side % (Side - 1) == 0) told.add_balls(1 + cell);
    auto& line = *told.add_rewards();
    line.set_id("line");
    line.mutable_pattern_match()->set_pattern_name("Line1");
    line.mutable_pattern_match()->set_amount(30);
    auto& hot = *(*told.mutable_hot_cells())[told.balls(told.balls_size() - 1)].add_cells();
    hot.set_cell_index(Last - 1);
    hot.set_pattern_name("Frame");
    hot.set_amount(3000);
    told.set_won(30);
    for (int ball = 0; ball < 2; ++ball) told.add_extra_balls(wire::EXTRA_BALL_TYPE_FREE);
    return told;
  });
  portal.On<rpc::VideoBingo::ExtraBall>([](const auto&, const auto&) {
    wire::ExtraBallResponse told;
    told.set_ball(Last);
    told.set_won(3030);
    auto& frame = *told.add_rewards();
    frame.set_id("frame");
    frame.mutable_pattern_match()->set_pattern_name("Frame");
    frame.mutable_pattern_match()->set_amount(3000);
    return told;
  });
  Vary([](videobingo::Look& look) { look.colors = {{"Line1", "#8CFFC6"}, {"Frame", "#FF7A6E"}}; });
  Open("de");
  stage.Shot("other cards");
  stage.Click("BTN_Play");
  Await("offer");
  EXPECT_EQ(Told("shutter"), 1);
  stage.Shot("a big chance");
  stage.Click("BTN_Extra");
  for (const int shutter : {2, 3}) {
    ASSERT_TRUE(stage.RunUntil([&] { return Told("shutter") == shutter; }, 3_s));
    stage.Run(0.2_s);
    stage.Shot("the shutter opens");
  }
  ASSERT_TRUE(stage.RunUntil([&] { return Told("won") == 3030; }, 5_s));
  EXPECT_EQ(Told("shutter"), 0);
  stage.Shot("the frame pays");
  Await("offer");
  stage.Click("BTN_Help");
  stage.Run(0.5_s);
  stage.Click("BTN_HelpNext");
  stage.Run(0.5_s);
  stage.Shot("its patterns");
}
