// A match of rummy on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "quillongames/api/game/group/group.rpc.h"
#include "rummy/rummy_controller.h"
#include "tables/frame/game_on_stage.h"
#include "tables/pieces/card_faces.h"

using namespace stage::literals;

namespace {

// The tests sit down or sign in first, then drive the screen by clicks, touches and drags while
// stage time runs in steps, and check the table's state through Now. PlayUntil and Draw do the
// routine part of a match, so that a test can start where its question begins.
class AtRummy : public tables::GameOnStage<rummy::RummyController> {
 protected:
  // At a table where residents wait for one more.
  void SitDown(const std::string& players, const std::string& points, const std::string& language = "es") {
    SignIn(language);
    SitDownAt("rummy", "RummyScene", {{"game_metakey_players", players}, {"game_metakey_points", points}});
  }
  // Plays on as a patient player does, until the condition holds.
  void PlayUntil(const std::function<bool()>& isDone) {
    // Each pass takes a second and a move 0.2 more, so 600 passes are a little over ten minutes of
    // play before it gives up and fails.
    for (int seconds = 0; seconds < 600 && !isDone(); ++seconds) {
      const auto& state = Now();
      if (state.MayDraw()) {
        stage.Click("BTN_Deck");
      } else if (state.IsMyTurn() && state.HasDrawn()) {
        const auto melds = rules::rummy::BestSplit(state.Hand);
        if (!melds.empty()) {
          // One touch raises all of the ribbon, as Hand::Tap does it, so the first card of the
          // meld is enough.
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
    stage.RunUntil([&] { return Now().MayDraw(); }, 200_s);
    stage.Run(1_s);
    stage.Click("BTN_Deck");
    EXPECT_TRUE(stage.RunUntil([&] { return Now().HasDrawn(); }, 2_s));
    stage.Run(1_s);
  }
  void Touch(const rules::Card& card) { stage.Click(PieceOf(card)); }
  // The suits are named in the same order as in the controller's PictureOf; if one list changes,
  // the other has to follow.
  static std::string PieceOf(const rules::Card& card) {
    return "PIECE_" + tables::FrenchPicture(card, {"club", "diamond", "spade", "heart"});
  }
};

TEST_F(AtRummy, AWholeMatchIsPlayedWithTheMouse) {
  SitDown("1_VS_1_VS_1_VS_1", "EXPRESS");
  stage.Shot("waiting");
  stage.RunUntil([&] { return Now().IsMyTurn(); });
  stage.Run(2_s);
  stage.Shot("my turn");
  // More than one meld, since the first lies on the left side and the second on the right.
  PlayUntil([&] { return Now().Board.size() > 1 && Now().IsMyTurn(); });
  stage.Run(1_s);
  stage.Shot("melds");
  PlayUntil([&] { return Now().LastRound.has_value(); });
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
  EXPECT_TRUE(stage.RunUntil([&] { return Now().Is == rummy::State::Stage::Playing; }));
}

TEST_F(AtRummy, ADoubleTouchChoosesACard) {
  SitDown("1_VS_1", "EXPRESS");
  ASSERT_TRUE(stage.RunUntil([&] { return m_table->Shown().MayDraw(); }, 200_s));
  stage.Run(1_s);
  // A card is lit when it is raised or just drawn. Nothing has been drawn yet, so the count is
  // that of the raised ones.
  const auto areChosen = [&] {
    const auto& looks = m_table->Cards()->Looks();
    return std::ranges::count_if(looks, [](const auto& look) { return look.IsLit; });
  };
  const auto card = PieceOf(Now().Hand.front());
  stage.DoubleClick(card);
  EXPECT_GT(areChosen(), 0);
  stage.Run(0.5_s);
  stage.Click(card);
  EXPECT_EQ(areChosen(), 0);
}

// The line goes for good while the others still vote.
TEST_F(AtRummy, NobodyWaitsForAMatchThatCannotCome) {
  SitDown("1_VS_1", "EXPRESS");
  PlayUntil([&] { return Now().Is == rummy::State::Stage::Ended; });
  stage.RunUntil([&] { return Is("isEnding"); }, 30_s);
  stage.Run(1_s);
  stage.Click("BTN_Rematch");
  // The failures are set before the streams are cut, so that the first attempt to connect again
  // already meets them.
  stage.Portal().Switches().Fail({}, engine::Status::Unavailable, 100'000);
  stage.Portal().CutStreams();
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 180_s));
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_LOST")));
}

TEST_F(AtRummy, ABadLineCostsNoMove) {
  SitDown("1_VS_1", "50", "de");
  auto& portal = stage.Portal();
  stage.RunUntil([&] { return Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  // First a plain refusal, then an answer that gets lost on its way: after the first the player
  // can draw again, after the second the draw must still count once.
  portal.Switches().Fail(rpc::Rummy::DrawFromDeck::Path, engine::Status::FailedPrecondition);
  stage.Click("BTN_Deck");
  stage.Run(1_s);
  EXPECT_TRUE(Now().MayDraw());  // refused, and nothing stands in the way of another try
  portal.Switches().LoseAnswer(rpc::Rummy::DrawFromDeck::Path);
  Draw();
  const auto hand = Now().Hand;
  // Seven cards were dealt and one drawn; had the lost answer led to a second draw there would be
  // nine.
  EXPECT_EQ(hand.size(), 8u);

  portal.Switches().Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 4);
  portal.CutStreams();
  stage.Run(1_s);
  stage.Shot("line lost");
  EXPECT_TRUE(stage.RunUntil([&] { return m_table->IsInStep(); }));
  stage.Run(1_s);
  stage.Shot("back");
  // The order of the cards is free after the line is back; what counts is that none is missing or
  // doubled.
  EXPECT_THAT(Now().Hand, testing::UnorderedElementsAreArray(hand));
  portal.Switches().Delay(rpc::Rummy::Discard::Path, 4);
  // 1050, 470 is where the controller places the pile. The discard is held up, so the second drag
  // meets a move still under way: 8 - 1 = 7 cards remain, not 6.
  stage.Drag(PieceOf(hand.front()), {1050, 470});
  stage.Run(2_s);
  stage.Shot("slow");
  stage.Drag(PieceOf(hand.back()), {1050, 470});  // one at a time
  stage.Run(3_s);
  EXPECT_EQ(Now().Hand.size(), 7u);
}

TEST_F(AtRummy, ADeadPortalLetsThePlayerGo) {
  SitDown("1_VS_1", "50");
  stage.RunUntil([&] { return Now().MayDraw(); }, 200_s);
  stage.Portal().Switches().Fail({}, engine::Status::Unavailable, 100'000);
  stage.Portal().CutStreams();
  stage.Run(20_s);
  stage.Shot("gone");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 180_s));
  stage.Run(1_s);
  stage.Shot("given up");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_LOST")));
}

// The line comes back too late for the table's screen, but not for the match.
TEST_F(AtRummy, TheSeatWaitsForWhoLostTheLine) {
  SignIn("de");
  tables::OpenLobby(stage, portal::liveops_api::GAME_TYPE_RUMMY, "rummy");
  stage.Click("BTN_Play");
  Arrive("RummyScene");
  ASSERT_TRUE(stage.RunUntil([&] { return !Now().Hand.empty(); }));
  // Kept to prove at the end that the player is back at this table and not at a new one.
  const std::string table = m_table->TableId();
  stage.Portal().Switches().Fail({}, engine::Status::Unavailable, 100'000);
  stage.Portal().CutStreams();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 180_s));
  stage.Run(1_s);
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("LobbiesScene") && !stage.IsOpen("RummyScene"); }));
  stage.Run(5_s);
  stage.Shot("lobby without a line");

  stage.Portal().Switches().Clear();
  stage.Click("BTN_Again");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 10_s));
  stage.Run(1_s);
  stage.Shot("the seat is offered");
  stage.Click("BTN_Success");
  Arrive("RummyScene");
  EXPECT_EQ(m_table->TableId(), table);
  EXPECT_TRUE(Now().IsPlaying());
}

TEST_F(AtRummy, WhoeverSleepsIsToldThatTheGameWentOn) {
  SitDown("1_VS_1", "200", "de");
  // The key and not the shown words, so the test does not depend on the language.
  const auto notice = [&] { return m_table->property("notice").toMap()["key"].toString().toStdString(); };
  stage.RunUntil([&] { return Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  EXPECT_EQ(notice(), "RUMMY_DRAW_NOW");
  stage.RunUntil([&] { return !Now().IsMyTurn(); }, 40_s);
  stage.Run(1_s);
  stage.Shot("played for me");
  // The line stays though the turn is another's, because Advise asks for the autoplay first.
  EXPECT_EQ(notice(), "TABLE_AUTOPLAY");
  stage.Scenes().Window().resize(1600, 1200);
  stage.Run(0.5_s);
  stage.Shot("on a tablet");
  stage.RunUntil([&] { return Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  EXPECT_EQ(notice(), "RUMMY_DRAW_NOW");
}

TEST_F(AtRummy, CardsAreDraggedWhereTheyBelong) {
  SitDown("1_VS_1_VS_1_VS_1", "100", "de");
  stage.RunUntil([&] { return Now().Is == rummy::State::Stage::Playing && !Now().InTurn.empty(); });
  stage.Run(1_s);
  const auto lies = [&](const rules::Card& card) { return stage.Find(PieceOf(card))->property("placeY").toDouble(); };
  if (!Now().IsMyTurn()) {  // nothing moves
    const auto card = Now().Hand.front();
    const double before = lies(card);
    // Pick refuses a hand card when it is not my turn, so the drop leaves no trace.
    stage.Drag(PieceOf(card), {960, 600});
    EXPECT_EQ(lies(card), before);
  }
  stage.RunUntil([&] { return Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  // The cloth reaches to 300 + 1320 = 1620; at 1760 the drop is outside and no move is tried.
  stage.Drag(PieceOf(Now().Hand.front()), {1760, 430});  // a neighbour's face takes none
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::PopUpDraw));
  stage.Drag(PieceOf(Now().Hand.front()), {500, 500});
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::PopUpDraw));
  stage.Shot("draw first");
  stage.Run(3_s);
  Touch(Now().Hand.front());  // lower it again

  // The pile's card comes along as well, and stays for this turn.
  const auto top = Now().Pile.back();
  stage.Drag(PieceOf(top), {932, 925});
  stage.Run(1_s);
  EXPECT_THAT(Now().Hand, testing::Contains(top));
  // It goes out as a discard, the portal refuses it, and the hand must still hold 8.
  stage.Drag(PieceOf(top), {1050, 470});
  stage.Run(1_s);
  stage.Shot("not back");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("RUMMY_NOT_BACK")));
  EXPECT_EQ(Now().Hand.size(), 8u);
  stage.Drag(PieceOf(top), {500, 640});  // nor is it a meld
  stage.Run(1_s);
  stage.Shot("does not fit");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("RUMMY_FITS_NOT")));
  Touch(top);
  stage.Run(0.5_s);

  bool hasLaid = false, hasAdded = false;
  // Melds depend on the cards dealt, so up to 60 turns are played until one was laid and a card
  // was added. The first pass needs no draw: the pile's card was it.
  for (int turns = 0; turns < 60 && !(hasLaid && hasAdded); ++turns) {
    if (turns > 0) Draw();
    // A hand of the test's own works out a first ribbon from the same cards, without reading the
    // screen.
    rummy::Hand hand;
    hand.Hold(Now().Hand);
    if (const auto first = hand.Shown().front(); first.Ribbon == 0) {  // its meld comes along
      hand.Tap(first.Is);
      stage.Drag(PieceOf(first.Is), {500, 640});
      stage.Run(1_s);
      // With 8 cards and a meld of three, 5 must remain.
      EXPECT_EQ(Now().Hand.size(), hand.Shown().size() - hand.Raised().size());
      stage.Shot("laid");
      hasLaid = true;
    }
    // Copies, because the moves inside the loops change the board and the hand.
    for (const auto& meld : std::vector(Now().Board))
      for (const auto& card : rules::Cards(Now().Hand)) {
        if (hasAdded || !Now().PlayWith({card}, &meld)) continue;
        Touch(card);
        stage.Run(0.5_s);
        Touch(meld.Lies.back());
        stage.Run(1_s);
        EXPECT_THAT(Now().Hand, testing::Not(testing::Contains(card)));
        stage.Shot("added");
        hasAdded = true;
      }
    if (!Now().IsMyTurn()) continue;  // that was the last card
    const auto mine = Now().Hand;
    // The pile's card may still be barred from going back, so another goes whenever there is one.
    stage.Drag(PieceOf(mine.back() == top && mine.size() > 1 ? mine.front() : mine.back()), {1050, 470});
    stage.Run(2_s);
  }
  EXPECT_TRUE(hasLaid);
  EXPECT_TRUE(hasAdded);
}

TEST_F(AtRummy, CardsChosenBeforeMyTurnDoNotBarThePile) {
  SitDown("1_VS_1", "50");
  stage.RunUntil([&] { return Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  // With two cards up a touch on the pile cannot mean a discard, so it draws.
  for (const size_t card : {0, 1}) Touch(Now().Hand[card]);
  const auto top = Now().Pile.back();
  Touch(top);
  stage.Run(1_s);
  EXPECT_THAT(Now().Hand, testing::Contains(top));
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("RUMMY_ONLY_ONE"))) << "they are still chosen";
}

TEST_F(AtRummy, ARummyIsCelebratedAndALostSeatIsTold) {
  SitDown("1_VS_1", "50");
  stage.RunUntil([&] { return !Now().Hand.empty(); });
  stage.Run(2_s);
  // Hands an event to the group service packed as a pushed one, so an ending can be shown without
  // playing for it.
  const auto push = [&](const auto& event) {
    google::protobuf::Any any;
    any.PackFrom(event);
    stage.Get<tables::GroupService>().Heard(any);
  };
  rummy::RoundEndedEvent round;
  round.set_winner(Now().Me);
  round.set_rummy(true);
  push(round);
  stage.Run(1.2_s);
  stage.Shot("rummy");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("RUMMY_BANNER")));

  rummy::PlayerLeftEvent left;
  left.set_player_id(Now().Me);
  push(left);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_SEAT_LOST")));
}

TEST_F(AtRummy, TheLastOneIsToldWhyTheyWin) {
  SitDown("1_VS_1", "50");
  stage.RunUntil([&] { return Now().MayDraw(); }, 200_s);
  stage.Run(1_s);
  // A copy of the places, since each leaving may change the map that is being walked.
  for (const auto& [_, seat] : std::map(Now().Places))
    if (seat.Player != Now().Me) Table().Leave(seat.Player);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("OPPONENTS_LEFT")));
  EXPECT_TRUE(stage.RunUntil([&] { return Is("isEnding") && Is("hasWon"); }, 15_s));
}

TEST_F(AtRummy, OthersAreWatched) {
  SignIn("de");
  const auto found = Tables().Search("rummy", {{"game_metakey_players", "1_VS_1_VS_1_VS_1"}});
  ASSERT_FALSE(found.empty());
  const std::string table = found.back()->Id();
  while (Tables().Find(table)->FreeSeats() > 0)
    Tables().SitDown(stage.Portal().Get<localportal::Residents>().Next()->Id, table);
  stage.Run(2_s);
  Enter(table, "RummyScene", true);
  ASSERT_TRUE(stage.RunUntil([&] { return Now().Board.size() > 1; }, 300_s));
  stage.Run(0.2_s);
  stage.Shot("watched");
  EXPECT_TRUE(Is("isWatching"));
  EXPECT_TRUE(Now().Hand.empty());
  EXPECT_FALSE(stage.Find("BTN_Discard"));
}

// Whoever plays badly is out, pays, and is back.
TEST_F(AtRummy, AWayBackIsBought) {
  SitDown("1_VS_1_VS_1_VS_1", "50", "de");
  // Looks the seat up at every call, so it follows the state and does not hold on to an old seat.
  const auto me = [&]() -> const rummy::State::Seat& { return *Now().SeatOf(Now().Me); };
  const auto isOver = [&] { return Now().Is == rummy::State::Stage::Ended; };
  for (int seconds = 0; seconds < 3000 && !me().IsOut && !isOver(); ++seconds) {
    if (Now().MayDraw()) {
      stage.Click("BTN_Deck");
    } else if (Now().IsMyTurn() && Now().HasDrawn()) {
      auto hand = Now().Hand;
      // Throws away the cheapest card and never lays a meld, so the dear ones stay in hand and
      // count against me when a round ends.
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
  const auto pot = Now().Pot();
  stage.Click("BTN_Return");
  stage.Run(1_s);
  stage.Shot("returned");
  EXPECT_FALSE(me().IsOut);
  // The way back costs half the bet: with a bet of 100 the pot grows by 50.
  EXPECT_EQ(Now().Pot(), pot + Now().Bet / 2);
  EXPECT_TRUE(stage.RunUntil([&] { return !Now().Hand.empty(); }));
}

}  // namespace
