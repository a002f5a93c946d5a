#include <gmock/gmock.h>

#include <cmath>
#include <numbers>

#include "dominoes/chain.h"
#include "dominoes/rack.h"
#include "dominoes/state.h"
#include "rules/chance.h"

namespace {

using dominoes::Box;
using dominoes::Chain;
using dominoes::Cloth;
using dominoes::Rack;
using dominoes::State;
using rules::dominoes::Laying;
using rules::dominoes::Tile;
using rules::dominoes::Tiles;
using tables::Place;
using testing::ElementsAre;
using testing::IsEmpty;

// ---- The chain

struct Point {
  double X, Y;
};
// The middle of a tile's first half, of its second, and of the whole, in widths of a tile.
Point PartOf(const Place& place, double along) {
  const double turn = place.Angle * std::numbers::pi / 180, unit = place.Width / 0.97;
  return {place.X / unit - along * std::sin(turn), place.Y / unit + along * std::cos(turn)};
}
double Apart(const Point& one, const Point& other) { return std::hypot(one.X - other.X, one.Y - other.Y); }

TEST(DominoChain, WindsAtTheColumnLimit) {
  const Cloth cloth{.X = 0, .Y = -1000, .Width = 1000, .Height = 1000, .TileWidth = 1, .Columns = 3, .Run = 2};
  const Tiles row(8, Tile{1, 2});  // no doubles
  const auto right = Chain(row, 0, cloth).Places(), left = Chain(row, 7, cloth).Places();
  const Point wanted[] = {{0, 0}, {2, 0}, {4, 0}, {6, 0}, {6.5, 1.5}, {6.5, 3.5}, {6, 5}, {4, 5}};
  for (size_t i = 0; i < 8; ++i) {
    EXPECT_LT(Apart({right[i].X, right[i].Y + 1000}, wanted[i]), 1e-9) << i;
    EXPECT_LT(Apart({-left[7 - i].X, -left[7 - i].Y - 1000}, wanted[i]), 1e-9) << i;  // the same, turned round
  }
}

TEST(DominoChain, HoldsTogetherAndNeverLeavesTheCloth) {
  rules::Chance chance(3);
  for (int round = 0; round < 200; ++round) {
    const Cloth cloth{.Width = round % 2 ? 1320.0 : 1480.0};
    auto tiles = rules::dominoes::All();
    chance.Shuffle(tiles);
    Tiles chain;
    Tile first;
    for (auto moves = rules::dominoes::MovesOf(tiles, chain); !moves.empty();
         moves = rules::dominoes::MovesOf(tiles, chain)) {
      const Laying move = chance.OneOf(moves);
      if (chain.empty()) first = move.Lies;
      const size_t at =
          size_t(std::ranges::find_if(chain, [&](const Tile& one) { return one.Is(first); }) - chain.begin());
      const Place next = Chain(chain, chain.empty() ? 0 : at, cloth).Next(move.Lies, move.IsRight);
      EXPECT_LE(std::abs(next.X - cloth.X) + next.Width / 2, cloth.Width / 2 + next.Width);
      EXPECT_LE(std::abs(next.Y - cloth.Y) + next.Width / 2, cloth.Height / 2 + next.Width);
      chain.insert(move.IsRight ? chain.end() : chain.begin(), move.Lies);
      std::erase_if(tiles, [&](const Tile& one) { return one.Is(move.Lies); });
    }
    const size_t at =
        size_t(std::ranges::find_if(chain, [&](const Tile& one) { return one.Is(first); }) - chain.begin());
    const auto places = Chain(chain, at, cloth).Places();
    for (size_t i = 0; i < places.size(); ++i) {
      const double unit = places[i].Width, lying = std::abs(std::sin(places[i].Angle * std::numbers::pi / 180));
      const double width = unit * (1 + lying) / 2, height = unit * (2 - lying) / 2;
      const Box lies = {places[i].X - width, places[i].Y - height, places[i].X + width, places[i].Y + height};
      for (const Box& taken : cloth.Taken) EXPECT_FALSE(lies.Meets(taken)) << "round " << round << ", tile " << i;
      // Like halves lie side by side. A double touches with its middle or, round a corner, with an end.
      if (i > 0) {
        double nearest = 9;
        for (const double end : {chain[i - 1].IsDouble() ? -0.5 : 0.5, chain[i - 1].IsDouble() ? 0 : 0.5, 0.5})
          for (const double begin : {chain[i].IsDouble() ? 0.5 : -0.5, chain[i].IsDouble() ? 0 : -0.5, -0.5})
            nearest = std::min(nearest, Apart(PartOf(places[i - 1], end), PartOf(places[i], begin)));
        EXPECT_NEAR(nearest, 1, 1e-6) << "round " << round << ", tile " << i;
      }
      for (size_t other = 0; other < i; ++other)
        for (const double half : {-0.5, 0.5})
          for (const double otherHalf : {-0.5, 0.5})
            EXPECT_GT(Apart(PartOf(places[i], half), PartOf(places[other], otherHalf)), 0.99);
    }
  }
}

// ---- The rack

TEST(DominoRack, SortsOnceAndPutsNewTilesAtItsEnd) {
  Rack rack;
  rack.Hold({{6, 2}, {1, 5}, {1, 3}});
  rack.Sort();
  EXPECT_THAT(rack.Tiles(), ElementsAre(Tile{1, 3}, Tile{1, 5}, Tile{6, 2}));
  rack.Hold({{6, 2}, {1, 3}, {0, 0}});
  EXPECT_THAT(rack.Tiles(), ElementsAre(Tile{1, 3}, Tile{6, 2}, Tile{0, 0}));
}

TEST(DominoRack, ScrollsFromTwelveTilesOn) {
  auto all = rules::dominoes::All();
  Rack rack;
  rack.Hold({all.begin(), all.begin() + 11});
  EXPECT_FALSE(rack.HasMoreLeft() || rack.HasMoreRight());
  rack.Hold({all.begin(), all.begin() + 14});
  EXPECT_TRUE(rack.HasMoreLeft());  // the new ones are seen
  EXPECT_FALSE(rack.HasMoreRight());
  rack.See(all[1]);
  EXPECT_TRUE(rack.IsSeen(1) && !rack.IsSeen(0) && !rack.IsSeen(12));
  EXPECT_TRUE(rack.HasMoreRight());
  rack.Scroll(-9);
  EXPECT_FALSE(rack.HasMoreLeft());
}

// ---- The state

template <class Event>
Event TileEvent(const std::string& player, int first, int second) {
  Event event;
  event.set_player_id(player);
  event.mutable_tile()->set_first(uint32_t(first));
  event.mutable_tile()->set_second(uint32_t(second));
  return event;
}
void Offer(dominoes::TurnActivity* activity, int first, int second, dominoes::Board::Side side) {
  activity->set_action(dominoes::Player::ACTION_PLAY_TILE);
  auto& move = *activity->add_moves();
  move.mutable_tile()->set_first(uint32_t(first));
  move.mutable_tile()->set_second(uint32_t(second));
  move.set_side(side);
}

struct DominoState : testing::Test {
  DominoState() : Me("me", {}, {}) {
    dominoes::RoundStartedEvent round;
    for (const uint32_t position : {3u, 5u}) round.mutable_round()->mutable_stock()->add_available(position);
    Me.Take(round);
    dominoes::TilesDealtEvent dealt;
    dealt.set_player_id("me");
    dealt.set_size(2);
    for (const auto& [first, second] : {std::pair{2, 5}, {0, 1}}) {
      dealt.add_tiles()->set_first(uint32_t(first));
      dealt.mutable_tiles()->rbegin()->set_second(uint32_t(second));
    }
    Me.Take(dealt);
  }
  State Me;
};

TEST_F(DominoState, OffersWhatThePortalOffersAndTurnsTilesSoThatTheyFit) {
  auto played = TileEvent<dominoes::TilePlayedEvent>("ana", 2, 4);
  Me.Take(played);
  played = TileEvent<dominoes::TilePlayedEvent>("ana", 5, 4);  // as she holds it
  played.set_side(dominoes::Board::SIDE_RIGHT);
  Me.Take(played);
  EXPECT_THAT(Me.Chain, ElementsAre(Tile{2, 4}, Tile{4, 5}));
  EXPECT_FALSE(Me.HasEqualEnds());

  dominoes::TurnGivenEvent given;
  Me.Take(given);  // nothing to do: no turn
  EXPECT_FALSE(Me.MayPlay());
  Offer(given.mutable_activity(), 2, 5, dominoes::Board::SIDE_LEFT);
  given.set_duration(15);
  Me.Take(given);
  EXPECT_THAT(Me.MovesWith({5, 2}), ElementsAre(Laying{{2, 5}, false}));
  EXPECT_THAT(Me.MovesWith({0, 1}), IsEmpty());

  Me.Take(dominoes::TurnTimedOutEvent());
  EXPECT_FALSE(Me.MayPlay());
  EXPECT_EQ(Me.Turn().Seconds, 0);
  EXPECT_THAT(Me.Fitting(), IsEmpty());
}

TEST_F(DominoState, StaysAsItIsWhenSomebodyLeavesAfterTheFirstDeal) {
  dominoes::PlayerLeftEvent left;
  left.set_player_id("ana");
  left.set_pot(5);
  for (const bool isOver : {false, true}) {
    if (isOver) Me.Take(dominoes::MatchEndedEvent());
    const State before = Me;
    Me.Take(left);
    EXPECT_TRUE(Me == before);
  }
}

TEST_F(DominoState, AsksForASnapshotWhereAnEventTellsTooLittle) {
  auto taken = TileEvent<dominoes::TileTakenEvent>("ana", 0, 0);
  taken.set_stock_position(3);
  taken.clear_tile();
  Me.Take(taken);  // hers is a secret
  EXPECT_FALSE(Me.IsPuzzled.Is);
  EXPECT_THAT(Me.Stock, ElementsAre(5));
  taken.set_player_id("me");
  Me.Take(taken);
  EXPECT_TRUE(Me.IsPuzzled.Is);
  EXPECT_EQ(Me.Hand.size(), 2u);
}

TEST(DominoStateAfterALostLine, WhoeverIsInTurnPlays) {
  dominoes::Match match;
  match.add_players()->set_id("me");
  (*match.mutable_round()->mutable_hands())["me"].add_tiles()->set_first(2);
  match.mutable_score_board()->add_records();  // of the round that runs
  EXPECT_EQ(State("me", match, {{0, "me"}}).Is, State::Stage::Between);
  match.mutable_round()->set_in_turn("me");
  Offer(match.mutable_round()->mutable_in_turn_activity(), 2, 0, dominoes::Board::SIDE_LEFT);
  EXPECT_TRUE(State("me", match, {{0, "me"}}).MayPlay());
}

}  // namespace

// Some portals list them before the match.
TEST(DominoStateBeforeTheMatch, EmptyHandsAreNone) {
  dominoes::Match match;
  match.add_players()->set_id("me");
  (*match.mutable_round()->mutable_hands())["me"];
  State me("me", match, {{0, "me"}});
  dominoes::JoinedEvent joined;
  joined.mutable_player()->set_id("ana");
  joined.mutable_player()->set_position(1);
  me.Take(joined);
  EXPECT_EQ(me.Players[1], "ana");
}
