// A match of dominoes on the real screen, against the portal's residents.
#include <gmock/gmock.h>

#include "dominoes/dominoes_controller.h"
#include "engine/sound.h"
#include "tables/frame/game_on_stage.h"

using namespace stage::literals;

namespace {

using rules::dominoes::Tile;

class AtDominoes : public tables::GameOnStage<dominoes::DominoesController> {
 protected:
  void SitDown(const std::string& mode, const char* language = "es", uint64_t seed = 7) {
    SignIn(language, seed);
    SitDownAt("dominoes", "DominoesScene", {{"game_metakey_mode", mode}, {"game_metakey_points", "50"}});
  }
  static std::string PieceOf(const Tile& tile) {
    return "PIECE_" + std::to_string(std::min(tile.First, tile.Second)) + "-" +
           std::to_string(std::max(tile.First, tile.Second));
  }
  const dominoes::State& Shown() const { return m_table->Shown(); }
  std::vector<QPointF> PlacesOfChain() {
    std::vector<QPointF> places;
    for (const auto& tile : Shown().Chain) places.push_back(stage.Find(PieceOf(tile))->position());
    return places;
  }
  // Whether it is my turn to play a tile that needs the question where.
  std::optional<Tile> Undecided() const {
    for (const auto& move : Shown().Fitting())
      if (Shown().MovesWith(move.Lies).size() > 1 && !Shown().HasEqualEnds()) return move.Lies;
    return std::nullopt;
  }
  // With the mouse alone.
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int steps = 0; steps < 3000 && !isDone(); ++steps) {
      const auto fitting = Shown().Fitting();
      if (!fitting.empty()) {
        ShotOnce("my turn");
        const Tile tile = fitting.front().Lies;
        const bool isAsked = Shown().MovesWith(tile).size() > 1 && !Shown().HasEqualEnds();
        stage.Click(PieceOf(tile));
        if (isAsked) {
          ShotOnce("both ends");
          stage.Click("FIT_0");
        }
      } else if (Shown().MayTake()) {
        if (!Is("isStockOpen")) {
          ShotOnce("nothing fits");
          stage.Click("BTN_Stock");
          stage.Run(0.3_s);
          ShotOnce("stock");
        }
        stage.Click("TILE_" + std::to_string(*Shown().Stock.rbegin()));
      } else if (Is("isScoring") && !Is("isReady")) {
        ShotOnce("scores");
        stage.Click("BTN_Ready");
      }
      if (Shown().LastRound && !Is("isScoring")) ShotOnce("round over");
      stage.Run(0.5_s);
    }
    EXPECT_TRUE(isDone());
  }
};

TEST_F(AtDominoes, TwoPlayAMatchAndAnother) {
  SitDown("OneVsOne");
  stage.Shot("waiting");
  PlayUntil([&] { return Now().Is == dominoes::State::Stage::Ended; });
  PlayAnother();
  PlayUntil([&] { return !Now().Chain.empty(); });
}

// Just before came my rival's turn, and one of nobody's, which has no time.
TEST_F(AtDominoes, TheTimeOfMyNextTurnRunsOutToo) {
  SitDown("OneVsOne");
  PlayUntil([&] { return Shown().Chain.size() > 1 && Shown().MayPlay(); });
  stage.Run(3_s);
  stage.Shot("three seconds later");
  const auto me = m_table->property("seats").toList()[0].toMap()["position"].toString().toStdString();
  const auto clock = [&] { return stage.Find("SEAT_" + me)->parentItem()->property("clock").toDouble(); };
  EXPECT_NEAR(clock(), 0.8, 0.05);
  stage.Loop().Step(3);
  EXPECT_NEAR(clock(), 0.6, 0.05) << "a busy machine's pictures come late, and tell the truth";
}

TEST_F(AtDominoes, PartnersPlayAndOutliveALostLineAndAnEmptyTable) {
  SitDown("TwoVsTwo", "de");
  stage.Shot("waiting");
  PlayUntil([&] { return Shown().Is == dominoes::State::Stage::Between; });
  PlayUntil([&] { return Shown().Chain.size() > 9 && !Shown().Fitting().empty(); });
  const auto before = PlacesOfChain();
  Table().CutLineOf(m_table->Me());
  stage.Run(1_s);
  stage.RunUntil([&] { return m_table->IsInStep(); });
  stage.Run(0.5_s);
  EXPECT_EQ(PlacesOfChain(), before);
  OutliveBadDays();
}

TEST_F(AtDominoes, TheChainLiesWhereItLayAfterARestart) {
  SitDown("OneVsOne");
  PlayUntil([&] { return Shown().Chain.size() == 1; });
  const Tile first = Shown().Chain[0];
  PlayUntil([&] {  // it is not in the middle
    const auto& chain = Shown().Chain;
    return Shown().MayPlay() && !chain[chain.size() / 2].Is(first);
  });
  stage.Run(1.5_s);
  const auto before = PlacesOfChain();
  const auto chain = Shown().Chain;
  const std::string table = m_table->TableId();
  stage.Restart();
  stage::SignIn(stage);
  Enter(table, "DominoesScene");
  ASSERT_EQ(Shown().Chain, chain);
  EXPECT_EQ(PlacesOfChain(), before);
}

TEST_F(AtDominoes, FourPlayForThemselves) {
  SitDown("ThreeOrMore", "en");
  PlayUntil([&] { return Shown().Is == dominoes::State::Stage::Between; });
  stage.Run(3_s);
  stage.Shot("four scores");
}

// A tile turns near an end as it will lie, waits there for the portal, and flies home if it is refused.
TEST_F(AtDominoes, ATileIsDragged) {
  SitDown("OneVsOne", "en", 8);
  PlayUntil([&] { return Undecided().has_value(); });
  stage.Run(0.5_s);
  const Tile tile = *Undecided();
  const auto hand = Now().Hand;
  const auto* piece = stage.Find(PieceOf(tile));
  const QPointF home = piece->position();
  stage.Drag(PieceOf(tile), {960, 620});
  stage.Run(0.5_s);
  EXPECT_EQ(piece->position(), home);

  stage.Click(PieceOf(tile));
  stage.Run(0.3_s);
  const auto* fit = stage.Find("FIT_1");
  const QPointF end = fit->mapToScene({fit->width() / 2, fit->height() / 2});
  const double angle = fit->rotation();
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::Dominoes::Play::Path, engine::Status::Unavailable, 9);
  stage.Drag(PieceOf(tile), end);
  EXPECT_TRUE(stage.RunUntil([&] { return piece->position() == home; }, 10_s));
  EXPECT_EQ(Now().Hand, hand);
  switches.Clear();
  switches.Delay(rpc::Dominoes::Play::Path, 1);
  stage.Drag(PieceOf(tile), end);
  stage.Run(0.5_s);
  stage.Shot("on its way");
  EXPECT_EQ(piece->rotation(), angle);
  EXPECT_EQ(Now().Hand, hand);
  EXPECT_TRUE(stage.RunUntil([&] { return Now().Hand.size() == hand.size() - 1; }, 5_s));
}

TEST_F(AtDominoes, AShortOutageCostsNoMove) {
  SitDown("OneVsOne");
  PlayUntil([&] { return !Shown().Fitting().empty() && !Undecided(); });
  stage.Run(0.5_s);
  const size_t held = Now().Hand.size();
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::Dominoes::Play::Path, engine::Status::Unavailable, 1000);
  stage.Click(PieceOf(Shown().Fitting().front().Lies));
  stage.Run(2_s);
  EXPECT_EQ(Now().Hand.size(), held);
  switches.Clear();
  EXPECT_TRUE(stage.RunUntil([&] { return Now().Hand.size() == held - 1; }, 3_s));
}

// Whoever has had to take many tiles sees those that fit, and can look through the others, in a window of any shape.
TEST_F(AtDominoes, ALongHandScrolls) {
  SitDown("OneVsOne", "de");
  stage.RunUntil([&] { return Shown().MayPlay(); });
  const auto hear = [&](const auto& event) {
    stage.Get<tables::GroupService>().Heard(localportal::Packed(event));
    stage.Run(0.6_s);
  };
  dominoes::TilesDealtEvent dealt;
  dealt.set_player_id(m_table->Me());
  dealt.set_size(16);
  for (const auto& tile : rules::dominoes::All()) {
    if (dealt.tiles_size() == 16) break;
    dealt.add_tiles()->set_first(uint32_t(tile.First));
    dealt.mutable_tiles()->rbegin()->set_second(uint32_t(tile.Second));
  }
  dominoes::TurnChangedEvent theirs;
  theirs.set_player_id("somebody");
  dominoes::TurnGivenEvent mine;
  mine.set_duration(15);
  mine.mutable_activity()->set_action(dominoes::Player::ACTION_PLAY_TILE);
  *mine.mutable_activity()->add_moves()->mutable_tile() = dealt.tiles(1);
  hear(dealt);
  hear(theirs);
  stage.Shot("their turn");
  EXPECT_FALSE(stage.Find(PieceOf({0, 1})));
  hear(mine);
  EXPECT_TRUE(stage.Find(PieceOf({0, 1})));
  stage.Shot("a long hand");
  for (const auto& [name, width] : {std::pair{"narrow", 1440}, {"wide", 2340}}) {
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(0.5_s);
    stage.Shot(name);
  }
  stage.Click("BTN_RackRight");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find(PieceOf({0, 1})));
  stage.Click("BTN_Stock");
  stage.Run(0.5_s);
  stage.Shot("wide stock");
}

TEST_F(AtDominoes, TheOpenStockMakesRoomForTheScores) {
  SitDown("OneVsOne", "es", 12);
  PlayUntil([&] { return Shown().Chain.size() > 2; });
  stage.RunUntil(
      [&] {  // the portal plays for who only looks there
        if (Shown().Is == dominoes::State::Stage::Playing && !Is("isStockOpen") && !Shown().Stock.empty())
          stage.Click("BTN_Stock");
        return Shown().Is == dominoes::State::Stage::Between;
      },
      900_s);
  EXPECT_FALSE(Shown().Stock.empty());
  EXPECT_FALSE(Is("isStockOpen"));
  ASSERT_TRUE(stage.RunUntil([&] { return Is("isScoring"); }, 10_s));
  stage.Run(1_s);
  stage.Shot("scores after the stock");
  stage.Click("BTN_Ready");
  EXPECT_TRUE(stage.RunUntil([&] { return Is("isReady") || Shown().Is == dominoes::State::Stage::Playing; }, 5_s));
}

TEST_F(AtDominoes, AMutedTableCallsNothing) {
  SitDown("OneVsOne", "fr", 8);
  const auto count = [&] {
    return std::ranges::count_if(stage.Get<engine::Sound>().Played(), [](const std::string& clip) {
      return clip.ends_with("domino-taking-fr.wav") || clip.ends_with("domino-closed-fr.wav");
    });
  };
  PlayUntil([&] { return Shown().LastRound.has_value(); });
  stage.Run(1_s);
  const auto called = count();
  EXPECT_GT(called, 0);
  stage.RunUntil([&] { return Is("isScoring"); }, 5_s);
  stage.Click("BTN_Ready");
  stage.RunUntil([&] { return Now().Is == dominoes::State::Stage::Playing; }, 20_s);
  stage.Run(1_s);
  stage.Click("BTN_Sound");
  PlayUntil([&] { return Shown().LastRound.has_value(); });
  stage.Run(1_s);
  EXPECT_EQ(count(), called);
}

}  // namespace
