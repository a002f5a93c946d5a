// Matches of chinchón among residents, without a table around them.
#include <gtest/gtest.h>

#include <numeric>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/chinchon/chinchon.pb.h"

namespace localportal::chinchon {
namespace {

namespace wire = quillongames::api::game::chinchon;
using wire::Match;

Game::Deal DealFor(const Preset& preset, uint64_t seed) {
  Game::Deal deal;
  deal.MatchId = "match";
  deal.Bet = preset.Chosen.Bet;
  deal.Options = preset.Options;
  deal.Seed = seed;
  for (int seat = 0; seat < preset.Seats; ++seat) {
    const std::string player = std::to_string(10 + seat);
    deal.Seats.push_back({player, player, 100000});
  }
  return deal;
}

TEST(ChinchonGame, GoesOnWithoutWhoLeaves) {
  rules::Chance chance(5);
  const auto& kind = *GameKind::Named("chinchon");
  std::vector<const Preset*> forFour;
  for (const auto& preset : kind.Presets())
    if (preset.Seats == 4) forFour.push_back(&preset);
  for (int round = 0; round < 100; ++round) {
    const Preset& preset = *chance.OneOf(forFour);
    const Game::Deal deal = DealFor(preset, chance.Next());

    std::vector<int64_t> chips(4);
    const auto pay = [&](const Effects& effects) {
      for (const auto& one : effects.List)
        if (one.Kind == Effects::Kind::Pay) chips[size_t(one.Seat)] += one.Chips;
    };
    const auto game = kind.Make();
    game->GatherFor(deal);
    Effects start(4);
    game->StartFor(deal, start);
    pay(start);

    const int leaver = chance.Below(4), leavesAt = chance.Below(80);
    bool hasLeft = false;
    for (int step = 0; !game->InTurn().IsOver; ++step) {
      ASSERT_LT(step, 5000) << "round " << round;
      Effects effects(4);
      const auto& turn = game->InTurn();
      const auto& asked = turn.Seats.empty() && chance.Below(2) ? turn.MayMove : turn.Seats;
      if (step == leavesAt) {
        hasLeft = true;
        game->Unseat(leaver, effects);
      } else if (asked.empty()) {
        game->Go(effects);
      } else {
        Mind mind(chance.Next());
        mind.Bold = 1;
        const int seat = asked.front();
        const Any move = game->Choose(seat, game->Snapshot(seat, {}), mind);
        ASSERT_FALSE(game->Move(seat, move, effects).Refused()) << move.type_url();
      }
      pay(effects);
      Match seen;
      game->Snapshot(Effects::Nobody, {}).UnpackTo(&seen);
      if (hasLeft) EXPECT_NE(seen.playing(), deal.Seats[size_t(leaver)].Player);
    }
    EXPECT_EQ(std::accumulate(chips.begin(), chips.end(), int64_t()), 0);
    if (hasLeft) EXPECT_LE(chips[size_t(leaver)], -deal.Bet);
  }
}

// Two who never close reach the limit together: the lower score wins, whoever was better in the last round.
TEST(ChinchonGame, TheLowestScoreWinsIfAllReachTheLimit) {
  const auto& presets = GameKind::Named("chinchon")->Presets();
  const auto preset = std::ranges::find_if(
      presets, [](const Preset& one) { return one.Seats == 2 && one.Chosen["mode"] == "CHINCHON_MODE_CLASSIC"; });
  ASSERT_NE(preset, presets.end());
  const Game::Deal deal = DealFor(*preset, 27);
  const auto game = GameKind::Named("chinchon")->Make();
  game->GatherFor(deal);
  Effects start(2);
  game->StartFor(deal, start);
  Match seen;
  wire::RoundEndedEvent last;
  std::string paid;
  while (!game->InTurn().IsOver) {
    Effects effects(2);
    if (game->InTurn().Seats.empty()) {
      game->Go(effects);
    } else {
      const int seat = game->InTurn().Seats.front();
      game->Snapshot(seat, {}).UnpackTo(&seen);
      Any move = Packed(wire::TakeFromDeckRequest());
      if (seen.playing().empty()) {
        move = Packed(wire::ReadyForNextRoundRequest());
      } else if (seen.drawn()) {  // and throw the same card
        wire::DiscardRequest discard;
        *discard.mutable_card() = *seen.players(seat).cards().rbegin();
        move = Packed(discard);
      }
      ASSERT_FALSE(game->Move(seat, move, effects).Refused());
    }
    for (const auto& one : effects.List)
      if (one.Kind == Effects::Kind::Pay && one.Chips > 0)
        paid = deal.Seats[size_t(one.Seat)].Player;
      else if (one.Kind == Effects::Kind::Tell)
        one.Seen.front().UnpackTo(&last);
  }
  EXPECT_EQ(last.match_summary().at("10"), 68);
  EXPECT_EQ(last.match_summary().at("11"), 65);
  EXPECT_EQ(last.winner(), "10");
  EXPECT_EQ(paid, "11");
}

}  // namespace
}  // namespace localportal::chinchon
