// A match of tute on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "rules/noted.h"
#include "shell/sound/music.h"
#include "tables/frame/game_on_stage.h"
#include "tute/tute_controller.h"

using namespace stage::literals;

namespace {

// The steps that the stories share: sitting down at a table, and playing by clicks until something
// has happened.
class AtTute : public tables::GameOnStage<tute::TuteController> {
 protected:
  void SitDown(const std::string& mode, const std::string& rounds, const char* language = "es", uint64_t seed = 7) {
    SignIn(language, seed);
    SitDownAt("tute", "TuteScene",
              {{"game_metakey_mode", rules::Notes::Of("tute", "mode", mode)}, {"game_metakey_rounds", rounds}});
  }
  // With the mouse alone: declares and exchanges when it can, and plays the first card that may be played.
  void PlayUntil(const std::function<bool()>& isDone) {
    // At most 3000 steps of at least half a second each, so a match that hangs ends in a failed
    // expectation instead of an endless loop.
    for (int steps = 0; steps < 3000 && !isDone(); ++steps) {
      const auto& shown = m_table->Shown();
      // Exchanging and declaring come before playing, because a played card ends both chances.
      if (Is("mayChangeTrump")) {
        ShotOnce("exchange");
        stage.Click("PIECE_" + m_table->Trick()->PictureOf(shown.Upturned).toStdString());
        ++m_exchanges;
      } else if (Is("mayDeclare")) {
        ShotOnce("may declare");
        stage.Click("BTN_Declare");
        stage.Run(0.5_s);
        ShotOnce("declare");
        // Only the first declaration tries the back key; the choice then has to be opened again
        // for the real click.
        if (m_declared == 0) {
          stage.Press(Qt::Key_Escape);
          stage.Run(0.5_s);
          EXPECT_FALSE(Is("isDeclaring")) << "the back key closes it";
          stage.Click("BTN_Declare");
          stage.Run(0.5_s);
        }
        // The map is ordered, so begin() is the lowest suit on offer. A tute goes before any song.
        stage.Click(shown.Offered.HasTute ? "BTN_Tute"
                                          : "BTN_Sing_" + std::to_string(shown.Offered.Songs.begin()->first));
        stage.Run(1_s);
        ShotOnce("declared");
        ++m_declared;
      } else if (shown.MayPlay()) {
        // Takes the first card the rules allow. If none is found, nothing is clicked and the next
        // step looks again.
        const auto card = std::ranges::find_if(shown.Hand, [&](const auto& one) { return shown.MayPlay(one); });
        if (card != shown.Hand.end()) {
          ShotOnce(shown.Lying.empty() ? "I lead" : "my turn");
          stage.Click("PIECE_" + m_table->Trick()->PictureOf(*card).toStdString());
        }
      } else if (Is("isScoring") && !Is("isReady")) {
        ShotOnce("scores");
        stage.Click("BTN_Ready");
      }
      if (!shown.IsTrumpLying() && shown.IsTrumpChosen()) ShotOnce("trump is gone");
      stage.Run(0.5_s);
    }
    EXPECT_TRUE(isDone());
  }

  int m_exchanges = 0, m_declared = 0;
};

TEST_F(AtTute, TwoPlayAMatchAndAnotherOne) {
  SitDown("1_VS_1", "2");
  EXPECT_GT(stage.Get<shell::Music>().Loudness(), 0);
  stage.Shot("waiting");
  // Five cards is a moment in the middle of dealing, which is what the picture should show.
  stage.RunUntil([&] { return m_table->Shown().Hand.size() == 5; });
  stage.Shot("dealing");
  PlayUntil([&] { return Now().Is == tute::State::Stage::Ended; });
  PlayAnother();
  // Stops early in the second match, before a round can be won: both sides must stand at 0, which
  // shows that the rounds of the first match are gone.
  PlayUntil([&] { return !Now().Last.Is.empty(); });
  EXPECT_EQ(Now().Won, (std::map<std::string, int>{{Now().Players.at(0), 0}, {Now().Players.at(1), 0}}));
}

TEST_F(AtTute, PairsPlayARound) {
  SitDown("2_VS_2", "1", "de");
  PlayUntil([&] { return Now().Is == tute::State::Stage::Ended; });
  // Four players in pairs make two sides.
  EXPECT_EQ(m_table->Shown().Sides().size(), 2u);
  PlayAnother();
}

TEST_F(AtTute, ThreeOutliveALostLineAndAnEmptyTable) {
  SitDown("1_VS_1_VS_1", "2", "de");
  stage.Shot("waiting");
  PlayUntil([&] { return Now().Is == tute::State::Stage::Between; });
  // Three play each for himself, so there are no sides to show.
  EXPECT_TRUE(m_table->Shown().Sides().empty());
  // The line is lost at an awkward moment: it is my turn and one card already lies on the table.
  PlayUntil([&] { return m_table->Shown().MayPlay() && m_table->Shown().Lying.size() == 1; });
  OutliveBadDays();
}

TEST_F(AtTute, MyTurnIsSaidAsLongAsItLasts) {
  SitDown("1_VS_1", "1", "de");
  // Stops at the words themselves, so the turn is still running when it is left to pass.
  PlayUntil([&] { return IsSaid("TRICKS_PLAY_NOW"); });
  stage.Shot("my turn");
  LetTurnPass("TRICKS_PLAY_NOW");
}

STORY(TuteTutorial, TellsTheRules) { tables::ReadTutorial(stage, "TuteTutorialScene"); }

}  // namespace
