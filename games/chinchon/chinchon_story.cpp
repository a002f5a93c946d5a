// A match of chinchón on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "chinchon/chinchon_controller.h"
#include "tables/frame/game_on_stage.h"
#include "tables/pieces/card_faces.h"

using namespace stage::literals;

namespace {

// Plays through the buttons and cards of the scene, as a player would, while Now() tells the state
// to decide by. The two flags remember that the helper has added or closed at least once, so that
// each picture is taken just the first time and a test can wait for it.
class AtChinchon : public tables::GameOnStage<chinchon::ChinchonController> {
 protected:
  void SitDown(uint64_t seed, const std::string& players, const std::string& mode) {
    SignIn("es", seed);
    SitDownAt("chinchon", "ChinchonScene", {{"game_metakey_players", players}, {"game_metakey_mode", mode}});
  }
  // Makes at most 900 passes, each of which lets at least one second of the stage go by. isDone is
  // asked between passes, so a state that comes and goes within one pass is missed. Running out of
  // passes fails the expectation but doesn't stop the test.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int seconds = 0; seconds < 900 && !isDone(); ++seconds) {
      if (Now().MayPlay()) stage.Run(0.6_s);  // until the screen shows it
      // One card a pass: the click may change the melds that this loop walks over. The button's
      // number is odd, 1 for the first meld, 3 for the second, 5 for the third.
      for (size_t meld = 0; meld < Now().Melds.size(); ++meld)
        if (!Now().Fitting(Now().Melds[meld]).empty()) {
          if (!m_hasAdded) stage.Shot("may add");
          m_hasAdded = true;
          stage.Click("BTN_Add_" + std::to_string(meld * 2 + 1));
          break;
        }
      if (Now().MayDraw()) {
        stage.Click("BTN_Deck");
      } else if (Now().MayThrow()) {
        const auto& hand = Now().Hand;
        if (std::ranges::any_of(hand, [&](const auto& card) { return Now().MayCloseWith(card); })) {
          if (!m_hasClosed) stage.Shot("may close");
          m_hasClosed = true;
          stage.Click("BTN_Close");
        } else {
          // A loose card goes first, so that melds stay whole; a hand without any gives its front
          // card.
          const auto loose = rules::chinchon::Loose(hand);
          Touch(loose.empty() ? hand.front() : loose.back());
        }
      }
      stage.Run(1_s);
    }
    EXPECT_TRUE(isDone());
  }
  void Touch(const rules::Card& card) { stage.Click("PIECE_" + tables::SpanishPicture(card)); }

  bool m_hasClosed = false, m_hasAdded = false;
};

TEST_F(AtChinchon, AMatchIsPlayedToItsEnd) {
  SitDown(1, "UP_TO_4", "CHINCHON_MODE_EXPRESS");
  PlayUntil([&] { return Now().MayThrow(); });
  stage.Run(0.6_s);
  stage.Shot("my turn");
  PlayUntil([&] { return Now().Is == chinchon::State::Stage::Closing && !Now().Melds.empty(); });
  stage.Run(1_s);
  stage.Shot("melds");
  for (const auto& meld : Now().Melds)  // they came from a small fan, and are large now
    EXPECT_EQ(stage.Find("PIECE_" + tables::SpanishPicture(meld.Lies.front()))->scale(), 1);
  PlayUntil([&] { return Now().Is == chinchon::State::Stage::Ended; });
  stage.Run(4_s);
  stage.Shot("scores");
  stage.Run(10_s);
  stage.Shot("end");
  EXPECT_TRUE(m_hasAdded);
  stage.Click("BTN_Rematch");
  PlayUntil([&] { return Now().MayPlay(); });
}

TEST_F(AtChinchon, IClose) {
  SitDown(5, "UP_TO_4", "CHINCHON_MODE_EXPRESS");
  // The flag is set just before the click, but the pass still runs its second before the condition
  // is asked again, so the closing has had time to arrive.
  PlayUntil([&] { return m_hasClosed; });
  EXPECT_EQ(Now().Closer, Now().Me);
}

// What is left over counts for me, too: no gold button leads out of the match.
TEST_F(AtChinchon, ClosingMayPutMeOut) {
  SitDown(5, "UP_TO_4", "CHINCHON_MODE_CLASSIC");
  // Something must be left over: with one point less than the limit, even a single point more
  // reaches it, while a hand that fits entirely would not put me out.
  PlayUntil([&] { return Now().MayClose() && Now().LeftWithout(Now().Closing()) > 0; });
  stage.Run(0.6_s);
  stage.Shot("may close");
  EXPECT_EQ(stage.Find("BTN_Close")->property("rank").toString(), "primary");
  // Of the events this one sets a seat's points directly, which spares playing whole rounds to get
  // near the limit. Its pot is not set, so the chips become 0, which doesn't matter here.
  chinchon::PlayerReturnedEvent points;
  points.set_player_id(Now().Me);
  points.set_returning_points(Now().Limit - 1);
  google::protobuf::Any event;
  event.PackFrom(points);
  stage.Get<tables::GroupService>().Heard(event);
  stage.Run(0.6_s);
  stage.Shot("closing puts me out");
  EXPECT_TRUE(IsSaid("CHINCHON_CLOSE_OUT"));
  EXPECT_EQ(stage.Find("BTN_Close")->property("rank").toString(), "secondary");
}

// The card that closes is chosen by itself: a second touch on the pile doesn't mean it.
TEST_F(AtChinchon, ThePileTakesOnlyWhatIHaveChosen) {
  SitDown(5, "UP_TO_4", "CHINCHON_MODE_EXPRESS");
  PlayUntil([&] { return Now().MayClose(); });
  stage.Run(1_s);
  Touch(Now().PileTop);
  stage.Run(1_s);
  ASSERT_TRUE(Now().MayClose());
  Touch(Now().Hand.front());
  stage.Run(0.5_s);
  Touch(Now().PileTop);
  stage.Run(1_s);
  EXPECT_FALSE(Now().MayThrow());
}

TEST_F(AtChinchon, ThePortalPlaysWhileIDawdle) {
  SitDown(5, "1_VS_1", "CHINCHON_MODE_ARCADE");
  stage.RunUntil([&] { return Now().MayDraw(); });
  stage.Run(22_s);
  EXPECT_TRUE(stage.Shows("Se acabó el tiempo: hemos jugado por ti"));
  stage.RunUntil([&] { return Now().MayDraw(); }, 60_s);
  EXPECT_EQ(Now().Left.Is, 10) << "nobody waits long again for who may be asleep";
  stage.Run(3_s);
  PlayUntil([&] { return Now().MayThrow(); });
  EXPECT_GT(Now().Left.Is, 4);
  EXPECT_LT(Now().Left.Is, 8) << "the portal tells whoever is back how much of the turn is left";
  EXPECT_EQ(m_table->property("turnSeconds").toDouble(), 10) << "and its ring goes on falling";
}

STORY(ChinchonTutorial, TellsTheRules) { tables::ReadTutorial(stage, "ChinchonTutorialScene"); }

}  // namespace
