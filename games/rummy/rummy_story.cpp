// A match of rummy on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "core/scene_utils.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "rummy/rummy_controller.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "tables/service/group_service.h"
#include "tables/service/raises.h"

using namespace stage::literals;

namespace {

class AtRummy : public stage::Story {
 protected:
  // At a table where residents wait for one more.
  void SitDown(const std::string& players, const std::string& points) {
    const auto me = stage::SignIn(stage).UserId;
    auto& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    auto& tables = portal.Get<localportal::Tables>();
    tables.Seeds = rules::Chance(7);
    tables.Whims = rules::Chance(7);
    const auto found = tables.Search("rummy", {{"game_metakey_players", players}, {"game_metakey_points", points}});
    ASSERT_FALSE(found.empty());
    m_table = found.back()->Id();  // the lowest bet
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(m_table, {});
    tables::group::JoinRequest request;
    request.set_group_id(m_table);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == m_table; });
    const auto opening = stage.Get<core::INavigationService>().LoadScene("RummyScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    m_controller = engine::Scenes::FindIn<rummy::RummyController>(opening.Loaded());
    ASSERT_TRUE(m_controller);
    stage.Run(1_s);
  }
  rummy::RummyController& Table() { return *m_controller; }
  // Plays on as a patient player does, until the condition holds.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int seconds = 0; seconds < 600 && !isDone(); ++seconds) {
      const auto& state = Table().Now();
      if (state.MayDraw()) {
        stage.Click("BTN_Deck");
      } else if (state.IsMyTurn() && state.HasDrawn()) {
        const auto melds = rules::rummy::BestSplit(state.Hand);
        if (!melds.empty()) {
          Touch(melds.front().front());
          stage.Run(0.2_s);
          stage.Click("BTN_Lay");
        } else {
          Touch(state.Hand.front());
          stage.Run(0.2_s);
          stage.Click("BTN_Discard");
        }
      }
      stage.Run(1_s);
    }
    EXPECT_TRUE(isDone());
  }
  // From the state in which it is my turn to the one in which I have drawn.
  void Draw() {
    stage.RunUntil([&] { return Table().Now().MayDraw(); }, 200_s);
    stage.Run(1_s);
    stage.Click("BTN_Deck");
    EXPECT_TRUE(stage.RunUntil([&] { return Table().Now().HasDrawn(); }, 2_s));
    stage.Run(1_s);
  }
  void Touch(const rules::Card& card) { stage.Click(PieceOf(card)); }
  static std::string PieceOf(const rules::Card& card) {
    static const std::string ranks[] = {"J", "Q", "K", "A"}, suits[] = {"", "club", "diamond", "spade", "heart"};
    const std::string rank = card.Rank > 10 ? ranks[card.Rank - 11] : std::to_string(card.Rank);
    return "PIECE_" + rank + "-" + suits[card.Suit];
  }

  std::string m_table;
  rummy::RummyController* m_controller = nullptr;
};

TEST_F(AtRummy, AWholeMatchIsPlayedWithTheMouse) {
  SitDown("1_VS_1_VS_1_VS_1", "EXPRESS");
  stage.Shot("waiting");
  stage.RunUntil([&] { return Table().Now().IsMyTurn(); });
  stage.Run(2_s);
  stage.Shot("my turn");
  PlayUntil([&] { return Table().Now().Board.size() > 1 && Table().Now().IsMyTurn(); });
  stage.Run(1_s);
  stage.Shot("melds");
  PlayUntil([&] { return Table().Now().LastRound.has_value(); });
  stage.Run(1_s);
  stage.Shot("round over");
  stage.Run(4_s);
  stage.Shot("scores");
  stage.Run(10_s);
  stage.Shot("end");
  // The same table, the next match.
  stage.Click("BTN_Rematch");
  stage.Run(0.5_s);
  stage.Shot("staying");
  EXPECT_TRUE(stage.RunUntil([&] { return Table().Now().Is == rummy::State::Stage::Playing; }));
}

// The line goes for good while the others still vote.
TEST_F(AtRummy, NobodyWaitsForAMatchThatCannotCome) {
  SitDown("1_VS_1", "EXPRESS");
  PlayUntil([&] { return Table().Now().Is == rummy::State::Stage::Ended; });
  stage.RunUntil([&] { return Table().property("isEnding").toBool(); }, 30_s);
  stage.Run(0.5_s);
  stage.Click("BTN_Rematch");
  stage.Portal().Switches().Fail({}, engine::Status::Unavailable, 100'000);
  stage.Portal().CutStreams();
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("InGamePopupScene"); }, 180_s));
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_LOST")));
}

TEST_F(AtRummy, ABadLineCostsNoMove) {
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  SitDown("1_VS_1", "50");
  auto& portal = stage.Portal();
  stage.RunUntil([&] { return Table().Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  portal.Switches().Fail(rpc::Rummy::DrawFromDeck::Path, engine::Status::FailedPrecondition);
  stage.Click("BTN_Deck");
  stage.Run(1_s);
  EXPECT_TRUE(Table().Now().MayDraw());  // refused, and nothing stands in the way of another try
  portal.Switches().LoseAnswer(rpc::Rummy::DrawFromDeck::Path);
  Draw();
  const auto hand = Table().Now().Hand;
  EXPECT_EQ(hand.size(), 8u);

  portal.Switches().Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 4);
  portal.CutStreams();
  stage.Run(1_s);
  stage.Shot("line lost");
  EXPECT_TRUE(stage.RunUntil([&] { return Table().IsInStep(); }));
  stage.Run(1_s);
  stage.Shot("back");
  EXPECT_THAT(Table().Now().Hand, testing::UnorderedElementsAreArray(hand));
  portal.Switches().Delay(rpc::Rummy::Discard::Path, 4);
  stage.Drag(PieceOf(hand.front()), {1050, 470});
  stage.Run(2_s);
  stage.Shot("slow");
  stage.Drag(PieceOf(hand.back()), {1050, 470});  // one at a time
  stage.Run(3_s);
  EXPECT_EQ(Table().Now().Hand.size(), 7u);
}

TEST_F(AtRummy, ADeadPortalLetsThePlayerGo) {
  SitDown("1_VS_1", "50");
  stage.RunUntil([&] { return Table().Now().MayDraw(); }, 200_s);
  stage.Portal().Switches().Fail({}, engine::Status::Unavailable, 100'000);
  stage.Portal().CutStreams();
  stage.Run(20_s);
  stage.Shot("gone");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("InGamePopupScene"); }, 180_s));
  stage.Run(1_s);
  stage.Shot("given up");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_LOST")));
}

TEST_F(AtRummy, WhoeverSleepsIsToldThatTheGameWentOn) {
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  SitDown("1_VS_1", "200");
  const auto notice = [&] { return Table().property("notice").toMap()["key"].toString().toStdString(); };
  stage.RunUntil([&] { return Table().Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  EXPECT_EQ(notice(), "RUMMY_DRAW_NOW");
  stage.RunUntil([&] { return !Table().Now().IsMyTurn(); }, 40_s);
  stage.Run(1_s);
  stage.Shot("played for me");
  EXPECT_EQ(notice(), "RUMMY_AUTOPLAY");
  stage.Scenes().Window().resize(1600, 1200);
  stage.Run(0.5_s);
  stage.Shot("on a tablet");
  stage.RunUntil([&] { return Table().Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  EXPECT_EQ(notice(), "RUMMY_DRAW_NOW");
}

TEST_F(AtRummy, CardsAreDraggedWhereTheyBelong) {
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  SitDown("1_VS_1_VS_1_VS_1", "100");
  stage.RunUntil([&] { return Table().Now().Is == rummy::State::Stage::Playing && !Table().Now().InTurn.empty(); });
  stage.Run(1_s);
  const auto lies = [&](const rules::Card& card) { return stage.Find(PieceOf(card))->property("placeY").toDouble(); };
  if (!Table().Now().IsMyTurn()) {  // nothing moves
    const auto card = Table().Now().Hand.front();
    const double before = lies(card);
    stage.Drag(PieceOf(card), {960, 600});
    EXPECT_EQ(lies(card), before);
  }
  stage.RunUntil([&] { return Table().Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  stage.Drag(PieceOf(Table().Now().Hand.front()), {500, 500});
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::PopUpDraw));
  stage.Shot("draw first");
  stage.Run(3_s);
  Touch(Table().Now().Hand.front());  // lower it again

  // The pile's card comes along as well, and stays for this turn.
  const auto top = Table().Now().Pile.back();
  stage.Drag(PieceOf(top), {932, 925});
  stage.Run(1_s);
  EXPECT_THAT(Table().Now().Hand, testing::Contains(top));
  stage.Drag(PieceOf(top), {1050, 470});
  stage.Run(1_s);
  stage.Shot("not back");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("RUMMY_NOT_BACK")));
  EXPECT_EQ(Table().Now().Hand.size(), 8u);
  Touch(top);
  stage.Run(0.5_s);

  bool hasLaid = false, hasAdded = false;
  for (int turns = 0; turns < 60 && !(hasLaid && hasAdded); ++turns) {
    if (turns > 0) Draw();
    rummy::Hand hand;
    hand.Hold(Table().Now().Hand);
    if (const auto first = hand.Shown().front(); first.Ribbon == 0) {  // its meld comes along
      hand.Tap(first.Is);
      stage.Drag(PieceOf(first.Is), {500, 640});
      stage.Run(1_s);
      EXPECT_EQ(Table().Now().Hand.size(), hand.Shown().size() - hand.Raised().size());
      stage.Shot("laid");
      hasLaid = true;
    }
    for (const auto& meld : std::vector(Table().Now().Board))
      for (const auto& card : rules::Cards(Table().Now().Hand)) {
        if (hasAdded || !Table().Now().MayAdd({card}, meld)) continue;
        Touch(card);
        stage.Run(0.5_s);
        Touch(meld.Lies.back());
        stage.Run(1_s);
        EXPECT_THAT(Table().Now().Hand, testing::Not(testing::Contains(card)));
        stage.Shot("added");
        hasAdded = true;
      }
    if (!Table().Now().IsMyTurn()) continue;  // that was the last card
    const auto mine = Table().Now().Hand;
    stage.Drag(PieceOf(mine.back() == top && mine.size() > 1 ? mine.front() : mine.back()), {1050, 470});
    stage.Run(2_s);
  }
  EXPECT_TRUE(hasLaid);
  EXPECT_TRUE(hasAdded);
}

TEST_F(AtRummy, ARummyIsCelebratedAndALostSeatIsTold) {
  SitDown("1_VS_1", "50");
  stage.RunUntil([&] { return !Table().Now().Hand.empty(); });
  stage.Run(2_s);
  const auto push = [&](const auto& event) {
    google::protobuf::Any any;
    any.PackFrom(event);
    stage.Get<tables::GroupService>().Heard(any);
    tables::Routes::Follow(any);
  };
  rummy::RoundEndedEvent round;
  round.set_winner(Table().Now().Me);
  round.set_rummy(true);
  push(round);
  stage.Run(1.2_s);
  stage.Shot("rummy");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("RUMMY_BANNER")));

  rummy::PlayerLeftEvent left;
  left.set_player_id(Table().Now().Me);
  push(left);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_SEAT_LOST")));
}

// Whoever plays badly is out, pays, and is back.
TEST_F(AtRummy, AWayBackIsBought) {
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  SitDown("1_VS_1_VS_1_VS_1", "50");
  const auto me = [&]() -> const rummy::State::Seat& { return *Table().Now().SeatOf(Table().Now().Me); };
  const auto isOver = [&] { return Table().Now().Is == rummy::State::Stage::Ended; };
  for (int seconds = 0; seconds < 3000 && !me().IsOut && !isOver(); ++seconds) {
    if (Table().Now().MayDraw()) {
      stage.Click("BTN_Deck");
    } else if (Table().Now().IsMyTurn() && Table().Now().HasDrawn()) {
      auto hand = Table().Now().Hand;
      Touch(*std::ranges::min_element(hand, {}, [](const auto& card) { return rules::rummy::Worth(card); }));
      stage.Run(0.2_s);
      stage.Click("BTN_Discard");
    }
    stage.Run(1_s);
  }
  ASSERT_TRUE(me().IsOut);
  ASSERT_FALSE(isOver());
  stage.Run(4_s);
  stage.Shot("out");
  const auto pot = Table().Now().Pot();
  stage.Click("BTN_Return");
  stage.Run(1_s);
  stage.Shot("returned");
  EXPECT_FALSE(me().IsOut);
  EXPECT_EQ(Table().Now().Pot(), pot + Table().Now().Bet / 2);
  EXPECT_TRUE(stage.RunUntil([&] { return !Table().Now().Hand.empty(); }));
}

}  // namespace
