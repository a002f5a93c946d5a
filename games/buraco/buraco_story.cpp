// A match of buraco on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "buraco/buraco_controller.h"
#include "tables/frame/game_on_stage.h"

using namespace stage::literals;

namespace {

class AtBuraco : public tables::GameOnStage<buraco::BuracoController> {
 protected:
  using Stage = buraco::State::Stage;

  void SitDown(const std::string& players, const std::string& mode, const char* language = "es",
               const char* points = "EXPRESS") {
    SignIn(language);
    SitDownAt("buraco", "BuracoScene",
              {{"game_metakey_players", players}, {"game_metakey_mode", mode}, {"game_metakey_points", points}});
  }

  // Plays on as a patient player does: draws, lays what the rules find first, and throws the last card.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int seconds = 0; seconds < 1500 && !isDone(); ++seconds) {
      if (Now().MayPlay()) stage.Run(0.5_s);  // until the screen shows it
      if (Now().MayDraw()) {
        stage.Click(m_takesPiles && Now().MayTakePile() ? "BTN_Pile" : "BTN_Deck");
      } else if (Now().MayLay()) {
        const auto layings = rules::buraco::LayingsOf(Now().Hand, Now().Board());
        if (!layings.empty()) {
          Choose(layings.front().Takes);
          stage.Run(0.2_s);
          ShotOnce("may lay");
          stage.Click("BTN_Lay");
        } else {
          Choose({Now().Hand.back()});
          stage.Run(0.2_s);
          stage.Click("BTN_Discard");
        }
      }
      stage.Run(1_s);
    }
    EXPECT_TRUE(isDone());
  }
  // The same face may lie on the table too, so the card is touched where my hand has it.
  void Choose(rules::Cards wanted) {
    auto& cards = *m_table->Cards();
    for (int item = 0; item < cards.rowCount(); ++item) {
      const auto spot = cards.Spots()[size_t(item)];
      if (spot.Pile != 10) continue;
      const bool isWanted = rules::TakeOut(wanted, {{int(spot.Face % 100), int(spot.Face / 100)}});
      const auto& look = cards.Looks()[size_t(item)];
      if (isWanted != look.IsLit) cards.touch(item, {look.At.X, look.At.Y});
    }
  }
  // The last of my cards that are chosen, or of all, by the name of its piece.
  std::string LastCard(bool isChosen) const {
    const auto& cards = *m_table->Cards();
    std::pair<int, std::string> last;
    for (int item = 0; item < cards.rowCount(); ++item) {
      const auto& spot = cards.Spots()[size_t(item)];
      const auto& look = cards.Looks()[size_t(item)];
      if (spot.Pile == 10 && look.IsLit >= isChosen) last = std::max(last, {spot.Index, "PIECE_" + look.Picture});
    }
    return last.second;
  }
  std::string Notice() const { return m_table->property("notice").toMap()["key"].toString().toStdString(); }

  bool m_takesPiles = false;
};

TEST_F(AtBuraco, AMatchInPairsIsPlayedToItsEnd) {
  SitDown("2_VS_2", "BURACO_MODE_OPENDIRTY");
  stage.Shot("waiting");
  EXPECT_TRUE(stage.RunUntil([&] { return !m_table->Shown().Hand.empty(); }, 9_s));  // company comes at once
  for (const char* moment : {"the first cards", "half a hand", "nearly all"}) {
    stage.Run(0.4_s);
    stage.Shot(moment);
  }
  PlayUntil([&] { return Now().MayDraw(); });
  stage.Run(1_s);
  stage.Shot("my turn");
  stage.Click("BTN_Mode");
  stage.Run(0.3_s);
  stage.Shot("what is special about the mode");
  stage.Press(Qt::Key_Escape);
  stage.Run(0.5_s);
  EXPECT_FALSE(Is("tellsMode"));
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  for (const bool isOpen : {true, false}) {
    stage.Click("BTN_Mode");
    stage.Run(1_s);
    EXPECT_EQ(Is("tellsMode"), isOpen);
  }
  stage.Click("BTN_Mode");
  stage.Run(0.3_s);
  stage.Click("BTN_Deck");
  EXPECT_FALSE(Is("tellsMode"));
  EXPECT_TRUE(stage.RunUntil([&] { return Now().MayLay(); }, 3_s)) << "the touch that closes it also draws";
  bool hasSeenTheirs = false;
  PlayUntil([&] {
    if (!Is("showsOurs")) ShotOnce("a rival lays");
    hasSeenTheirs |= !Is("showsOurs");
    return Now().Melds[0].size() > 2 && Now().Melds[1].size() > 1 && Now().MayDraw();
  });
  EXPECT_TRUE(hasSeenTheirs);
  stage.Run(1_s);
  EXPECT_TRUE(Is("showsOurs"));
  stage.Shot("melds");
  stage.Click("BTN_Boards");
  stage.Run(0.15_s);
  stage.Shot("the boards change");
  stage.Run(1_s);
  stage.Shot("their melds");
  for (const auto& [name, width] : {std::pair{"narrow", 1440}, {"wide", 2340}}) {
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(0.5_s);
    stage.Shot(name);
  }
  stage.Scenes().Window().resize(1920, 1080);
  PlayUntil([&] { return Now().LastRound.has_value(); });
  PlayAnother();
}

TEST_F(AtBuraco, TwoPlayWithAClosedPile) {
  SitDown("1_VS_1", "BURACO_MODE_CLOSED", "de");
  stage.RunUntil([&] { return m_table->Shown().MayDraw(); });
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::Buraco::Draw::Path, engine::Status::Unavailable, 9);
  stage.Click("BTN_Deck");
  EXPECT_TRUE(stage.RunUntil([&] { return Is("mayDraw"); }, 15_s));  // nothing came of it
  EXPECT_EQ(Now().Hand.size(), size_t(rules::buraco::HandSize));
  switches.Clear();
  switches.LoseAnswer(rpc::Buraco::Draw::Path);

  PlayUntil([&] { return Now().MayLay(); });
  stage.Run(0.6_s);
  const auto layings = rules::buraco::LayingsOf(Now().Hand, Now().Board());
  ASSERT_FALSE(layings.empty());
  Choose(layings[0].Takes);
  stage.Run(0.3_s);
  for (const auto& [x, y] : {std::pair(200, 480), {1500, 300}, {1760, 520}}) {  // beside the cloth, and on a face
    stage.Drag(LastCard(true), QPointF(x, y));
    stage.Run(0.5_s);
    EXPECT_TRUE(Now().MayLay() && Now().Melds[size_t(Now().MySide())].empty() && Notice() == "BURACO_LAY_OR_THROW");
  }
  stage.Drag(LastCard(true), {700, 480});
  EXPECT_TRUE(stage.RunUntil([&] { return m_table->Shown().Melds[size_t(Now().MySide())].size() == 1; }, 5_s));
  stage.Run(0.6_s);
  stage.Drag(LastCard(false), {1318, 604});
  EXPECT_TRUE(stage.RunUntil([&] { return !m_table->Shown().MayPlay(); }, 5_s));

  PlayUntil([&] { return Now().MayDraw() && !Now().Pile.empty() && !Now().MayTakePile(); });
  stage.Run(0.6_s);
  stage.Click("BTN_Pile");
  stage.Run(0.6_s);
  stage.Shot("it fits nowhere");
  EXPECT_EQ(Notice(), "BURACO_INFO_CANT_DRAW_POT");
  EXPECT_TRUE(Now().MayDraw());

  PlayUntil([&] { return Now().MayTakePile() && Now().Pile.size() > 3; });
  stage.Run(0.6_s);
  stage.Shot("it fits");
  const size_t held = Now().Hand.size(), lay = Now().Pile.size();
  stage.Click("BTN_Pile");
  stage.RunUntil([&] { return m_table->Shown().HasDrawn; });
  stage.Run(0.2_s);
  stage.Shot("card by card");
  EXPECT_EQ(Now().Hand.size(), held + lay);
  stage.Run(2_s);
  stage.Shot("taken");
  EXPECT_TRUE(Is("mayThrow"));
  EXPECT_EQ(stage.Find("BTN_Discard")->property("rank").toString(), "secondary")
      << "the card taken belongs in a meld first";
  stage.Click("BTN_Pile");
  stage.Run(1_s);
  EXPECT_TRUE(Now().MayLay()) << "a second touch throws it back";

  const auto hand = Now().Hand;
  stage.Portal().Stop();
  stage.Run(6_s);
  stage.Shot("the line is lost");
  stage.Portal().Start();
  stage.RunUntil([&] { return m_table->IsInStep() && m_table->Shown().MayPlay(); });
  EXPECT_EQ(Now().Hand, hand);
  stage.Run(0.5_s);
  stage.Shot("the line is back");
  stage.RunUntil([&] { return !m_table->Shown().MayPlay(); }, 31_s);
  stage.Run(0.5_s);
  stage.Shot("played by the portal");
  EXPECT_EQ(Notice(), "TABLE_AUTOPLAY");

  m_takesPiles = true;
  PlayUntil([&] { return Now().Melds[0].size() > 6 || Now().DeadHands == 0; });
  stage.Run(1_s);
  stage.Shot("late in the round");
  for (const auto& seat : std::vector(Now().Places))
    if (seat.Player != m_table->Me()) Table().Leave(seat.Player);
  stage.RunUntil([&] { return Is("isEnding"); }, 15_s);
  EXPECT_TRUE(Is("hasWon"));
  stage.Run(2_s);
  stage.Shot("won as the last");
}

TEST_F(AtBuraco, ThePileTakesWhatWasChosenBeforeMyTurn) {
  SitDown("1_VS_1", "BURACO_MODE_OPEN");
  PlayUntil([&] { return Now().MayLay(); });
  stage.Run(0.6_s);
  Choose({Now().Hand.back()});
  stage.Run(0.2_s);
  stage.Click("BTN_Discard");
  stage.RunUntil([&] { return !m_table->Shown().MayPlay(); });
  stage.Run(0.2_s);
  const auto chosen = Now().Hand.front();
  Choose({chosen});
  ASSERT_FALSE(Now().MayPlay());
  stage.RunUntil([&] { return Is("mayTakePile"); });
  stage.Click("BTN_Pile");
  stage.Click("BTN_Pile");
  stage.RunUntil([&] { return Now().MayLay(); }, 3_s);
  stage.Run(1_s);
  ASSERT_TRUE(Now().MayLay()) << "a double touch only takes it";
  Choose({chosen});  // the second touch may have met the card on its way
  stage.Click("BTN_Pile");
  stage.Run(1_s);
  EXPECT_FALSE(Now().MayLay());
}

TEST_F(AtBuraco, OneRoundFollowsAnother) {
  SitDown("1_VS_1", "BURACO_MODE_OPENDIRTY", "es", "2000");
  PlayUntil([&] { return Now().LastRound.has_value(); });
  stage.RunUntil([&] { return Is("isScoring"); }, 10_s);
  stage.Run(0.5_s);
  stage.Shot("scores");
  const auto scores = Now().Scores();
  for (const auto& column : scores->Columns) EXPECT_EQ(column.Values[3], "0") << "there was no round before";
  const auto totals = Now().Totals;
  stage.Click("BTN_Ready");
  stage.Run(0.5_s);
  stage.Shot("ready");
  stage.RunUntil([&] { return Now().Is == Stage::Playing; }, 15_s);
  for (const char* moment : {"cards are gathered", "and dealt"}) {
    stage.Run(0.4_s);
    stage.Shot(moment);
  }
  stage.RunUntil([&] { return m_table->Shown().MayDraw(); });
  stage.Run(0.6_s);
  stage.Shot("the second round");
  EXPECT_EQ(m_table->Shown().Hand.size(), size_t(rules::buraco::HandSize));
  EXPECT_EQ(Now().Totals, totals);
}

// Whoever takes a great pile can still read and reach each card, and finds them where they were after laying some. Of
// two alike the chosen one goes.
TEST_F(AtBuraco, AGreatHandLiesInTwoRows) {
  SitDown("1_VS_1", "BURACO_MODE_OPEN", "en");
  PlayUntil([&] { return m_table->Shown().MayDraw(); });
  rules::Cards hand = Now().Hand;
  const auto deck = rules::buraco::Deck();
  hand.insert(hand.end(), deck.begin(), deck.begin() + 30);
  const auto hear = [&](auto told) {
    told.set_player_id(m_table->Me());
    rules::buraco::WriteAll(hand, told.mutable_hand());
    google::protobuf::Any event;
    event.PackFrom(told);
    stage.Get<tables::GroupService>().Heard(event);
    stage.Run(3_s);
  };
  hear(buraco::PotDrawnEvent());
  stage.Shot("two rows");
  for (const auto& look : m_table->Cards()->Looks())
    if (look.IsTouchable) EXPECT_TRUE(look.At.X > 300 && look.At.X < 1560 && look.At.Y < 1000) << look.Picture;

  auto& cards = *m_table->Cards();
  const auto mine = [&] {
    std::map<int, std::pair<uint32_t, double>> places;
    for (int item = 0; item < cards.rowCount(); ++item)
      if (const auto& spot = cards.Spots()[size_t(item)]; spot.Pile == 10)
        places[spot.Index] = {spot.Face, cards.Looks()[size_t(item)].At.X};
    return places;
  };
  auto places = mine();
  const auto twin = std::ranges::adjacent_find(places, {}, [](const auto& one) { return one.second.first; });
  ASSERT_NE(twin, places.end());
  const uint32_t face = twin->second.first;
  for (int item = 0; item < cards.rowCount(); ++item)
    if (cards.Spots()[size_t(item)].Pile == 10 && cards.Spots()[size_t(item)].Index == twin->first) cards.touch(item);
  rules::TakeOut(hand, {{int(face % 100), int(face / 100)}});
  buraco::PlayPerformedEvent laid;
  laid.mutable_combination()->set_id("1");
  laid.set_hand_remaining_size(int(hand.size()));
  hear(laid);
  stage.Shot("one is laid");
  places.erase(twin);
  EXPECT_EQ(mine(), places);
  for (int item = 0; item < cards.rowCount(); ++item)
    EXPECT_FALSE(cards.Spots()[size_t(item)].Pile == 10 && cards.Looks()[size_t(item)].IsLit);
}

TEST_F(AtBuraco, ADoubleTouchChoosesACardAndTwoCannotBeThrown) {
  SitDown("1_VS_1", "BURACO_MODE_OPEN", "de");
  PlayUntil([&] { return Now().MayLay(); });
  stage.Run(1_s);
  const auto last = LastCard(false);
  stage.DoubleClick(last);
  EXPECT_EQ(LastCard(true), last);
  EXPECT_TRUE(Is("mayThrow"));
  Choose({Now().Hand.front(), Now().Hand.back()});
  stage.Run(0.3_s);
  stage.Shot("two are chosen");
  EXPECT_EQ(stage.Find("BTN_Discard")->property("rank").toString(), "secondary");
  stage.Click("BTN_Discard");
  EXPECT_EQ(Notice(), "BURACO_INFO_JUST_ONE_DISCARD");
  EXPECT_TRUE(Now().MayLay());
}

// A second word about what does not work stands as long as the first did.
TEST_F(AtBuraco, ASecondHintStandsAsLong) {
  SitDown("1_VS_1", "BURACO_MODE_OPEN", "en");
  PlayUntil([&] { return Now().MayLay(); });
  stage.Run(1_s);
  rules::Cards two;
  for (const auto& one : Now().Hand)
    for (const auto& other : Now().Hand)
      if (two.empty() && !rules::buraco::IsWild(one) && !rules::buraco::IsWild(other) && one.Suit != other.Suit &&
          one.Rank != other.Rank)
        two = {one, other};
  Choose(two);
  for (const double wait : {1.5, 1.2}) {
    m_table->tapBoard({700, 480});
    stage.Run(0.1_s);
    EXPECT_EQ(Notice(), "BURACO_INFO_INVALID_PLAY");
    stage.Run({wait});
  }
  EXPECT_EQ(Notice(), "BURACO_INFO_INVALID_PLAY");
}

STORY(BuracoTutorial, TellsTheRules) { tables::ReadTutorial(stage, "BuracoTutorialScene"); }

}  // namespace
