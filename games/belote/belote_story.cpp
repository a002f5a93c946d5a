// A match of belote on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "belote/belote_controller.h"
#include "tables/frame/game_on_stage.h"

using namespace stage::literals;

namespace {

class AtBelote : public tables::GameOnStage<belote::BeloteController> {
 protected:
  void SitDown(const std::string& players, const std::string& mode, const char* language = "es", uint64_t seed = 7) {
    SignIn(language, seed);
    SitDownAt("belote", "BeloteScene",
              {{"game_metakey_players", players}, {"game_metakey_mode", mode}, {"game_metakey_points", "301"}});
  }
  // With the mouse alone: takes a trump when it can, and plays the first card that may be played.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int steps = 0; steps < 3000 && !isDone(); ++steps) {
      const auto& shown = m_table->Shown();
      const int question = m_table->property("question").toInt();
      if (question) stage.Run(0.3_s);  // it opens
      if (question == 1) {
        ShotOnce("trump");
        stage.Click(m_passes++ % 3 == 2 ? "BTN_Take" : "BTN_Pass");
      } else if (question == 2) {
        ShotOnce("suits");
        stage.Click(shown.Proposed.Suit == 4 ? "BTN_Suit_3" : "BTN_Suit_4");
      } else if (shown.MayPlay() && shown.Trump) {
        const auto card = std::ranges::find_if(shown.Hand, [&](const auto& one) { return shown.MayPlay(one); });
        if (card != shown.Hand.end()) {
          stage.Click("PIECE_" + m_table->Trick()->PictureOf(*card).toStdString());
          stage.Run(0.3_s);
          ShotOnce("my turn");
          stage.Click("BTN_Play");
        }
      } else if (Is("isScoring") && !Is("isReady")) {
        ShotOnce("scores");
        stage.Click("BTN_Ready");
      }
      if (!shown.Declared.Of.empty()) ShotOnce("declared");
      if (shown.Last.Is.size() && shown.Lying.size() == 2) ShotOnce("trick");
      stage.Run(0.5_s);
    }
    EXPECT_TRUE(isDone());
  }

  int m_passes = 0;
};

TEST_F(AtBelote, AMatchInPairsIsPlayedToItsEnd) {
  SitDown("2_VS_2", "BELOTE_CLASSICAL_DECLARATIONS");
  stage.Shot("waiting");
  PlayUntil([&] { return Now().Is == belote::State::Stage::Ended; });
  PlayAnother();
  PlayUntil([&] { return Now().Trump > 0; });
  EXPECT_EQ(m_table->Shown().Sides()[0].Points, 0);
}

TEST_F(AtBelote, ThreeOutliveALostLineAndAnEmptyTable) {
  SitDown("1_VS_1_VS_1", "BELOTE_CLASSICAL_DECLARATIONS", "de");
  stage.Shot("waiting");
  PlayUntil([&] { return Now().Is == belote::State::Stage::Between; });
  PlayUntil([&] { return Now().Trump > 0 && m_table->Shown().MayPlay() && m_table->Shown().Lying.size() == 1; });
  OutliveBadDays();
}

TEST_F(AtBelote, TwoPlayWithoutPairs) {
  SitDown("1_VS_1", "BELOTE_CLASSICAL");
  PlayUntil([&] { return Now().Is == belote::State::Stage::Between; });
  EXPECT_TRUE(m_table->Shown().Sides().empty());
}

// Whatever the portal refuses or does not hear, it is still my turn, and my cards are mine.
TEST_F(AtBelote, ARefusedWishGivesTheTurnBack) {
  SitDown("1_VS_1", "BELOTE_CLASSICAL", "en");
  auto& switches = stage.Portal().Switches();
  const auto question = [&] { return m_table->property("question").toInt(); };
  const auto piece = [&](const rules::Card& card) {
    return "PIECE_" + m_table->Trick()->PictureOf(card).toStdString();
  };
  stage.RunUntil([&] { return m_table->Shown().Proposed && !m_table->Shown().MayPlay(); }, 10_s);
  stage.Run(0.5_s);
  stage.Shot("they think about it");
  stage.RunUntil([&] { return question() == 1; }, 30_s);
  switches.Fail(rpc::Belote::AcceptTrump::Path, engine::Status::Unavailable, 9);
  stage.Click("BTN_Take");
  EXPECT_TRUE(stage.RunUntil([&] { return question() == 1; }, 15_s));
  stage.Run(0.5_s);  // it opens again
  switches.Clear();
  stage.Click("BTN_Take");

  PlayUntil([&] {
    const auto& shown = m_table->Shown();
    return shown.MayPlay() && shown.Playable && shown.Playable->size() < shown.Hand.size();
  });
  const auto hand = Now().Hand;
  const auto barred = std::ranges::find_if(hand, [&](const auto& card) { return !Now().MayPlay(card); });
  const rules::Card free = Now().Playable->front();
  stage.Drag(piece(*barred), {960, 480});
  stage.Run(0.5_s);
  stage.Shot("barred");
  EXPECT_TRUE(stage.Shows("This card may not be played now"));
  switches.Fail(rpc::Belote::Play::Path, engine::Status::Unavailable, 9);
  stage.Drag(piece(free), {960, 480});
  stage.Run(0.5_s);
  stage.Shot("on its way");
  EXPECT_TRUE(stage.RunUntil([&] { return m_table->Trick()->property("isAsked").toBool(); }, 15_s));
  stage.Run(0.5_s);
  stage.Shot("back");
  EXPECT_EQ(Now().Hand, hand);

  switches.Clear();
  switches.LoseAnswer(rpc::Belote::Play::Path);
  stage.Click(piece(free));
  stage.Click("BTN_Cloth");
  EXPECT_TRUE(stage.RunUntil([&] { return Now().Hand.size() == hand.size() - 1; }, 10_s));
}

TEST_F(AtBelote, MyTurnIsSaidAsLongAsItLasts) {
  SitDown("1_VS_1", "BELOTE_CLASSICAL", "de");
  PlayUntil([&] { return IsSaid("TRICKS_PLAY_NOW"); });
  stage.Shot("my turn");
  LetTurnPass("TRICKS_PLAY_NOW");
}

STORY(BeloteTutorial, TellsTheRules) { tables::ReadTutorial(stage, "BeloteTutorialScene"); }

}  // namespace
