// Matches of parcheesi on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "engine/sound.h"
#include "parcheesi/parcheesi_controller.h"
#include "tables/frame/game_on_stage.h"

using namespace stage::literals;

namespace {

using parcheesi::Offer, parcheesi::State;

class AtParcheesi : public tables::GameOnStage<parcheesi::ParcheesiController> {
 protected:
  // Signing in comes first. The seed is fixed by default, and a story that needs another course of
  // play passes its own.
  void SitDown(const std::string& mode, uint64_t seed = 7, const std::string& language = "es") {
    SignIn(language, seed);
    SitDownAt("parcheesi", "ParcheesiScene", {{"game_metakey_mode", mode}});
  }
  QVariantList Targets() const { return m_table->property("targets").toList(); }

  // Items are numbered by their place among the spots, not by pawn: if pawn 7 is the Face of the
  // third spot, its item is PAWN_2. A pawn without a spot yields the number just past the last
  // one.
  std::string ItemOf(int pawn) const {
    const auto& spots = m_table->Pawns()->Spots();
    return "PAWN_" + std::to_string(std::ranges::find(spots, uint32_t(pawn), &tables::Spot::Face) - spots.begin());
  }
  // My turn, and all has come to rest.
  bool MayMove() const {
    // The state that is shown can lag behind the match, so both must allow a move, and the notice
    // must be up as well.
    return Now().MayMove() && m_table->Shown().MayMove() && !m_table->property("notice").toMap().isEmpty();
  }
  // Touches a pawn if there is a choice, and then the first cell that is lit.
  void PlayUntil(const std::function<bool()>& isDone) {
    // The bound turns a match that never gets there into a failure at the end instead of an
    // endless loop.
    for (int moves = 0; moves < 4000 && !isDone(); ++moves) {
      stage.Run(0.25_s);
      if (!Now().MayMove()) continue;
      stage.Run(0.2_s);
      // Time has run since the last check, so the turn may be over; asking again keeps front()
      // from being called on offers that are gone.
      if (isDone() || !Now().MayMove()) continue;
      const Offer offer = Now().Offers.front();
      // Lit cells mean that a pawn is chosen already, and then touching one is skipped.
      if (Targets().isEmpty() && MayMove()) {
        ShotOnce("choose a pawn");
        stage.Click(ItemOf(offer.Pawn));
        stage.Run(0.1_s);
      }
      if (Targets().isEmpty() || !Now().MayMove()) continue;
      // The first kind that applies names the picture, so a reward that also opens a barrier is
      // filed as a reward.
      ShotOnce(offer.IsReward()              ? "reward"
               : offer.IsOpening()           ? "barrier"
               : offer.IsExit()              ? "exit"
               : Now().TurnsBack(offer.Pawn) ? "turns back"
                                             : "targets");
      // The cell comes from what the table lights, not from the offer above, so the move played
      // may differ from the first offer.
      stage.Click("CELL_" + std::to_string(Targets().front().toMap()["cell"].toInt()));
      stage.Run(0.3_s);
    }
    // The condition is asked once more here and up to twice in each round, so one with side
    // effects must bear repetition.
    EXPECT_TRUE(isDone());
  }
};

TEST_F(AtParcheesi, ANewcomerPlaysAMatchAndAnotherOne) {
  SignIn();
  tables::OpenLobby(stage, portal::liveops_api::GAME_TYPE_PARCHEESI, "parcheesi");
  stage.Shot("lobby");
  stage.Click("BTN_Play");
  Arrive("ParcheesiScene");
  stage.RunUntil([&] { return Now().IsPlaying(); }, 10_s);
  stage.Run(2_s);
  EXPECT_THAT(stage.Get<engine::Sound>().Played(),
              testing::Contains(testing::AllOf(testing::HasSubstr("parcheesi-start-"), testing::EndsWith("-es.wav"))));
  PlayUntil([&] { return Now().Is == State::Stage::Ended; });
  // Kept to tell the rematch from the finished match, since playing alone would not prove that a
  // new one was dealt.
  const std::string match = Table().Played().Dealt().MatchId;
  const auto goals = [&] {
    return std::ranges::count_if(stage.Get<engine::Sound>().Played(),
                                 [](const std::string& clip) { return clip.find("parcheesi-goal") != clip.npos; });
  };
  // Counted right after the end and compared four seconds later, so the clip of the last goal must
  // already be in this number.
  const auto called = goals();
  stage.Run(1_s);
  stage.Shot("the last pawn is home");
  stage.Run(3_s);
  EXPECT_EQ(goals(), called) << "nobody moves ten more";
  stage.Shot("end");
  EXPECT_TRUE(stage.Shows("Con todas las fichas en la meta")) << "whoever wins, it is said why";
  stage.Click("BTN_Rematch");
  stage.RunUntil([&] { return Now().IsPlaying() && Table().Played().Dealt().MatchId != match; });
  PlayUntil([&] { return Now().Last.Moves > 3; });
}

TEST_F(AtParcheesi, FourRunAgainstEachOther) {
  SitDown("FreeForAll", 7, "de");
  stage.Shot("waiting");
  bool wasCaptured = false;
  PlayUntil([&] {
    // The exchange is reached only while a banner is up and returns the old flag, so the block
    // runs for the first capture and never again.
    if (!m_table->property("banner").toMap().isEmpty() && !std::exchange(wasCaptured, true)) {
      stage.Run(0.4_s);
      stage.Shot("captured");
      // Cuts off "PAWN_", so PAWN_7 gives 7 and LIT_7 below. It is taken before time runs on, as
      // the last pawn moved may be another by then.
      const std::string item = ItemOf(Now().Last.Pawn).substr(5);
      stage.Run(1.2_s);
      stage.Shot("back in its nest");
      EXPECT_FALSE(stage.Find("LIT_" + item)) << "it looks as if I could choose it";
    }
    return wasCaptured && Now().Last.Turns > 40;
  });
}

// Three ways to play, and what the board says to those who do not.
TEST_F(AtParcheesi, PawnsAreDraggedAndDicePressed) {
  SitDown("OneVsOne", 11, "en");
  // No lit cell during my turn means that no pawn has been chosen for me. Exits and rewards are
  // left out, so the first offer is an ordinary move with dice.
  const auto hasChoice = [&] {
    return MayMove() && Targets().isEmpty() && !Now().Offers.front().IsExit() && !Now().Offers.front().IsReward();
  };
  PlayUntil(hasChoice);
  stage.Run(5.5_s);
  stage.Shot("whoever hesitates is helped");
  // Dragged beside the board it returns; over a lit cell it stays.
  Offer offer = Now().Offers.front();
  stage.Drag(ItemOf(offer.Pawn), {200, 300});
  stage.Run(0.5_s);
  EXPECT_EQ(Now().Board.At[size_t(offer.Pawn)], offer.From());
  // The pawn must be chosen first, because the cell looked up next is there only while it is lit.
  stage.Click(ItemOf(offer.Pawn));
  stage.Run(0.2_s);
  const auto* cell = stage.Find("CELL_" + std::to_string(offer.To()));
  ASSERT_TRUE(cell);
  stage.Drag(ItemOf(offer.Pawn), cell->mapToScene({cell->width() / 2, cell->height() / 2}));
  stage.RunUntil([&] { return Now().Board.At[size_t(offer.Pawn)] == offer.To(); }, 2_s);

  PlayUntil(hasChoice);
  offer = Now().Offers.front();
  stage.Click(ItemOf(offer.Pawn));
  stage.Run(0.2_s);
  // If both dice together make an offer, they are pressed in reverse order with a short pause
  // between them; otherwise the first die of the offer is enough.
  if (Now().OfferWith(offer.Pawn, {"0", "1"})) {
    stage.Click("DIE_1");
    stage.Run(0.2_s);
    stage.Click("DIE_0");
  } else {
    stage.Click("DIE_" + offer.With().front());
  }
  // Only leaving the old cell is checked, since the dice pressed need not lead to where this offer
  // goes.
  stage.RunUntil([&] { return Now().Board.At[size_t(offer.Pawn)] != offer.From(); }, 2_s);
}

TEST_F(AtParcheesi, OnlyDiceThatThePawnCanUseArePressed) {
  SitDown("OneVsOne", 11, "de");
  const auto isUseful = [&](const std::string& die) {
    return std::ranges::any_of(Now().Offers, [&](const Offer& offer) { return std::ranges::count(offer.With(), die); });
  };
  // Finds the first unused die that no offer of any pawn needs, or end() if each has a use; the
  // wait below stops only once there is one.
  const auto useless = [&] {
    return std::ranges::find_if(Now().Dice, [&](const auto& die) { return !die.IsUsed && !isUseful(die.Index); });
  };
  PlayUntil([&] { return !Targets().isEmpty() && !Now().Offers.front().IsReward() && useless() != Now().Dice.end(); });
  const Offer offer = Now().Offers.front();
  stage.Shot("one die counts");
  stage.Click("DIE_" + useless()->Index);
  stage.Run(0.1_s);
  // The useless press must leave no trace: neither die may look used before the right one is
  // pressed.
  for (const auto& die : m_table->property("dice").toList()) EXPECT_FALSE(die.toMap()["isUsed"].toBool());
  stage.Click("DIE_" + offer.With().front());
  stage.RunUntil([&] { return Now().Board.At[size_t(offer.Pawn)] != offer.From(); }, 2_s);
}

TEST_F(AtParcheesi, ADieThatCountsOnlyWithTheOtherIsNotOffered) {
  SitDown("OneVsOne", 11, "de");
  // The whole list must equal this one die, so an offer with 0 and 1 together counts for neither
  // of them.
  const auto playsAlone = [&](const std::string& die) {
    return std::ranges::any_of(Now().Offers, [&](const Offer& offer) { return offer.With() == std::vector{die}; });
  };
  PlayUntil([&] {
    if (Targets().isEmpty() || !MayMove() || Now().Offers.front().IsReward()) return false;
    const auto dice = m_table->property("dice").toList();
    int idle = 0;
    for (size_t i = 0; i < Now().Dice.size(); ++i) {
      if (Now().Dice[i].IsUsed || playsAlone(Now().Dice[i].Index)) continue;
      // This is checked in every state passed on the way, not only in the one where the search
      // ends.
      EXPECT_FALSE(dice[int(i)].toMap()["canPress"].toBool());
      ++idle;
    }
    // Two idle dice mean that neither plays alone, so the offers at hand need both at once.
    return idle == 2;
  });
  stage.Run(5.5_s);
  stage.Shot("both dice together");
  EXPECT_FALSE(m_table->property("pointsAtDice").toBool());
  // With no single die to press, the hint goes to the board, one pointer for each lit cell.
  EXPECT_EQ(m_table->property("pointers").toList().size(), Targets().size());
}

TEST_F(AtParcheesi, TheOnlyMoveTakesOneTouch) {
  SitDown("OneVsOne", 11, "de");
  stage.Click("BTN_Tutorial");
  stage.Run(0.6_s);
  stage.Shot("the rules at the table");
  stage.Click("BTN_Close");
  stage.Run(0.6_s);
  for (const bool isChosen : {false, true}) {  // any pawn of the nest, or the only one that can move
    // The first pass wants no lit cells, the second wants some: isEmpty() must be true when
    // isChosen is false, and the other way round. In both, one touch on the pawn has to play the
    // move.
    PlayUntil([&] { return MayMove() && Now().HasOneMove() && Targets().isEmpty() != isChosen; });
    const Offer offer = Now().Offers.front();
    stage.Click(ItemOf(offer.Pawn));
    stage.RunUntil([&] { return Now().Board.At[size_t(offer.Pawn)] == offer.To(); }, 2_s);
    EXPECT_EQ(Now().Board.At[size_t(offer.Pawn)], offer.To());
  }
}

TEST_F(AtParcheesi, ALostLineAndAnEmptyTableAreOutlived) {
  SitDown("OneVsOne", 7, "de");
  // With no offers this is true without reading the first one; MayMove() is asked before it for
  // that reason.
  const auto hasOnePawn = [&] {
    return std::ranges::all_of(Now().Offers, [&](const Offer& one) { return one.Pawn == Now().Offers[0].Pawn; });
  };
  PlayUntil([&] { return MayMove() && Now().Last.Turns > 4 && hasOnePawn() && !Targets().isEmpty(); });
  // A copy from before the cut, against which the board is compared once the line is back.
  const auto board = Now().Board;
  Table().CutLineOf(m_table->Me());
  stage.Run(1.5_s);
  stage.Shot("the line is lost");
  stage.RunUntil([&] { return m_table->IsInStep() && MayMove(); });
  EXPECT_EQ(Now().Board, board);
  stage.Run(0.5_s);
  // Cells must be lit before the event arrives, or the check after it could not tell whether the
  // choice survived.
  ASSERT_FALSE(Targets().isEmpty());
  parcheesi::wire::ExtraTimeGivenEvent time;  // it may come behind the snapshot
  time.mutable_remaining()->set_seconds(15);
  tables::Any event;
  event.PackFrom(time);
  stage.Get<tables::GroupService>().Heard(event);
  stage.Run(0.5_s);
  EXPECT_FALSE(Targets().isEmpty()) << "the only pawn that can move is chosen again";
  PlayUntil([&] { return Now().Board != board; });

  const auto notice = [&] { return m_table->property("notice").toMap()["key"].toString(); };
  // Both dice must be open, so that after one is played for me the turn goes on with the other.
  const auto hasBothDice = [&] { return std::ranges::none_of(Now().Dice, &State::Die::IsUsed); };
  PlayUntil([&] { return MayMove() && hasBothDice() && !Now().Offers.front().IsReward(); });
  stage.RunUntil([&] { return notice() == "PARCHEESI_TURN_TIMEOUT"; }, 30_s);  // nobody touches anything
  stage.Shot("played by the portal");
  stage.Run(2_s);
  ASSERT_TRUE(MayMove()) << "with the other die";
  EXPECT_NE(notice(), "PARCHEESI_TURN_TIMEOUT") << "what is to be done now comes first";
  for (const auto& player :
       {Now().PlayerOf(rules::parcheesi::Color::Yellow), Now().PlayerOf(rules::parcheesi::Color::Red)})
    if (player != m_table->Me()) Table().Leave(player);
  stage.Run(2_s);
  stage.Shot("all others have left");
  stage.RunUntil([&] { return m_table->property("isEnding").toBool(); }, 15_s);
  EXPECT_TRUE(m_table->property("hasWon").toBool());
  stage.Run(1_s);
  stage.Shot("won as the last");
}

TEST_F(AtParcheesi, PartnersRunTogether) {
  SitDown("TwoVsTwo", 7, "de");
  // Nothing is asserted beyond getting past twelve turns; the picture is there to be looked at.
  PlayUntil([&] { return Now().Last.Turns > 12; });
  stage.Shot("partners");
}

STORY(ParcheesiTutorial, TellsTheRules) { tables::ReadTutorial(stage, "ParcheesiTutorialScene"); }

}  // namespace
