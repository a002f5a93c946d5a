// Matches of chinchón among residents, without a table around them.
#include <gtest/gtest.h>

#include <numeric>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/chinchon/chinchon.pb.h"

namespace localportal::chinchon {
namespace {

using quillongames::api::game::chinchon::Match;

TEST(ChinchonGame, GoesOnWithoutWhoLeaves) {
  rules::Chance chance(5);
  const auto& kind = *GameKind::Named("chinchon");
  std::vector<const Preset*> forFour;
  for (const auto& preset : kind.Presets())
    if (preset.Seats == 4) forFour.push_back(&preset);
  for (int round = 0; round < 100; ++round) {
    const Preset& preset = *chance.OneOf(forFour);
    Game::Deal deal;
    deal.MatchId = "match";
    deal.Bet = preset.Chosen.Bet;
    deal.Options = preset.Options;
    deal.Seed = chance.Next();
    for (const char* player : {"10", "11", "12", "13"}) deal.Seats.push_back({player, player, 100000});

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

}  // namespace
}  // namespace localportal::chinchon
