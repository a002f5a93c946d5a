// What residents make of buraco when they are alone.
#include <gmock/gmock.h>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/buraco/buraco.pb.h"

namespace localportal {
namespace {

using RoundOver = quillongames::api::game::buraco::RoundSummarizedEvent;

// Plays one match, and tells how its rounds went.
std::vector<RoundOver> RoundsOf(const Preset& preset, uint64_t seed) {
  const auto game = GameKind::Named("buraco")->Make();
  Game::Deal deal{
      .MatchId = "match", .Seats = {}, .Bet = 100, .Options = preset.Options, .Began = 1, .Seed = seed, .Before = {}};
  for (int seat = 0; seat < preset.Seats; ++seat) deal.Seats.push_back({"player" + std::to_string(seat), "", 1000});
  std::vector<RoundOver> rounds;
  Mind mind(seed);
  Effects effects(preset.Seats);
  game->StartFor(deal, effects);
  for (int moves = 0; !game->InTurn().IsOver && moves < 20000; ++moves) {
    const auto seats = game->InTurn().Seats;
    if (seats.empty())
      game->Go(effects);
    else
      EXPECT_FALSE(game->Move(seats[0], game->Choose(seats[0], game->Snapshot(seats[0], {}), mind), effects).Refused());
    for (const auto& effect : effects.List)
      if (RoundOver round; !effect.Seen.empty() && effect.Seen[0].UnpackTo(&round)) rounds.push_back(round);
    effects.List.clear();
  }
  EXPECT_TRUE(game->InTurn().IsOver);
  return rounds;
}

// They lay baskets, and get rid of their cards in time.
TEST(BuracoResidents, PlayRoundsThatAreWorthIt) {
  for (const auto& preset : GameKind::Named("buraco")->Presets()) {
    const auto& chosen = preset.Chosen;
    if (chosen["players"] != "2_VS_2" || chosen["points"] != "2000" || chosen.Bet != 100) continue;
    int points = 0, closed = 0;
    const auto rounds = RoundsOf(preset, 3);
    for (const auto& round : rounds) {
      points += round.team_1_round_score() + round.team_2_round_score();
      closed += round.team_1_close_points() + round.team_2_close_points() > 0;
    }
    EXPECT_GT(points / int(rounds.size()), 700) << chosen["mode"];
    EXPECT_GT(closed, 0) << chosen["mode"];
  }
}

}  // namespace
}  // namespace localportal
