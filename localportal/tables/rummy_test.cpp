// How residents play rummy.
#include <gtest/gtest.h>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/rummy/rummy.pb.h"

namespace localportal::rummy {
namespace {

namespace wire = quillongames::api::game::rummy;

TEST(RummyResidents, ThrowWhatTheyHaveJustDrawnIfItIsOfNoUse) {
  const auto& kind = *GameKind::Named("rummy");
  const Preset& preset = kind.Presets().front();
  Game::Deal deal;
  deal.Options = preset.Options;
  for (int seat = 0; seat < preset.Seats; ++seat) deal.Seats.push_back({std::to_string(seat), "", 100000});
  const auto game = kind.Make();
  game->GatherFor(deal);
  Effects start(preset.Seats);
  game->StartFor(deal, start);

  int thrownAtOnce = 0;
  wire::DrawnFromDeckEvent drawn;
  for (int step = 0; step < 100 && !game->InTurn().IsOver; ++step) {
    Effects effects(preset.Seats);
    if (game->InTurn().Seats.empty()) {
      game->Go(effects);
      continue;
    }
    const int seat = game->InTurn().Seats.front();
    Mind mind{uint64_t(step)};
    const Any move = game->Choose(seat, game->Snapshot(seat, {}), mind);
    ASSERT_FALSE(game->Move(seat, move, effects).Refused());
    wire::DiscardRequest thrown;
    if (move.UnpackTo(&thrown) && thrown.card().SerializeAsString() == drawn.card().SerializeAsString()) ++thrownAtOnce;
    for (const auto& one : effects.List)
      if (one.Kind == Effects::Kind::Tell) one.Seen.at(size_t(seat) + 1).UnpackTo(&drawn);
  }
  EXPECT_GT(thrownAtOnce, 3);
}

// Two of them alone, as fast as they think.
TEST(RummyResidents, BringAMatchForTwoToItsEnd) {
  const auto& kind = *GameKind::Named("rummy");
  const auto preset = std::ranges::find_if(
      kind.Presets(), [](const Preset& one) { return one.Seats == 2 && one.Chosen["points"] == "100"; });
  double minutes = 0;
  constexpr int Matches = 10;
  for (int match = 0; match < Matches; ++match) {
    Game::Deal deal;
    deal.Options = preset->Options;
    deal.Seed = uint64_t(match) + 1;
    for (int seat = 0; seat < preset->Seats; ++seat) deal.Seats.push_back({std::to_string(seat + 1), "", 100000});
    const auto game = kind.Make();
    game->GatherFor(deal);
    Effects start(preset->Seats);
    game->StartFor(deal, start);
    Mind mind{deal.Seed};
    mind.Skill = 0.65;
    double seconds = 0;
    while (!game->InTurn().IsOver) {
      Effects effects(preset->Seats);
      const auto turn = game->InTurn();
      if (turn.Seats.empty()) {
        seconds += turn.Seconds;
        game->Go(effects);
        continue;
      }
      seconds += (turn.Least + turn.Most) / 2;
      const int seat = turn.Seats.front();
      const Any move = game->Choose(seat, game->Snapshot(seat, {}), mind);
      ASSERT_FALSE(game->Move(seat, move, effects).Refused());
    }
    minutes += seconds / 60 / Matches;
  }
  EXPECT_LT(minutes, 15);
}

}  // namespace
}  // namespace localportal::rummy
