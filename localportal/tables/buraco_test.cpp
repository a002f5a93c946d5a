// What residents make of buraco when they are alone.
#include "rules/buraco.h"
#include "localportal/tables/lone_match.h"
#include "quillongames/api/game/buraco/buraco.pb.h"

namespace localportal {
namespace {

using RoundOver = quillongames::api::game::buraco::RoundSummarizedEvent;

// They lay baskets, and get rid of their cards in time.
TEST(BuracoResidents, PlayRoundsThatAreWorthIt) {
  for (const auto& preset : GameKind::Named("buraco")->Presets()) {
    const auto& chosen = preset.Chosen;
    if (chosen["players"] != "2_VS_2" || chosen["points"] != "2000" || chosen.Bet != 100) continue;
    int rounds = 0, points = 0, closed = 0;
    LoneMatch match("buraco", preset, 3);
    Mind mind(3);
    for (int steps = 0; !match.IsOver(); ++steps) {
      ASSERT_LT(steps, 20000) << chosen["mode"];
      match.GoOn(mind);
      for (const auto& round : match.Heard<RoundOver>()) {
        ++rounds;
        points += round.team_1_round_score() + round.team_2_round_score();
        closed += round.team_1_close_points() + round.team_2_close_points() > 0;
      }
    }
    EXPECT_GT(points / rounds, 700) << chosen["mode"];
    EXPECT_GT(closed, 0) << chosen["mode"];
  }
}

// Whoever takes each large pile gets little more out of it than they do.
TEST(BuracoResidents, LeaveNoPileToWhoAlwaysTakesIt) {
  int taker = 0, resident = 0;
  for (uint64_t seed = 1; seed <= 8; ++seed) {
    LoneMatch match("buraco", GameKind::Named("buraco")->Presets().front(), seed);  // one against one, open, one round
    Mind mind(seed);
    while (!match.IsOver()) {
      quillongames::api::game::buraco::Match seen;
      if (match.Asked() == 0) match.Is->Snapshot(0, {}).UnpackTo(&seen);
      if (seen.round().pot_size() >= 4 && seen.turn() == "10" && !seen.round().teams(0).has_drawn()) {
        quillongames::api::game::buraco::DrawRequest draw;
        draw.set_pot(true);
        match.Move(0, Packed(draw));
      } else {
        match.GoOn(mind);
      }
      for (const auto& round : match.Heard<RoundOver>()) {
        taker += round.team_1_round_score();
        resident += round.team_2_round_score();
      }
    }
  }
  EXPECT_LT(taker, 2 * resident);
}

TEST(BuracoResidents, LayNoWildCardsForWhoIsAway) {
  int laid = 0;
  for (uint64_t seed = 1; seed <= 4; ++seed) {
    LoneMatch match("buraco", GameKind::Named("buraco")->Presets().front(), seed);
    Mind mind(seed);
    mind.StandsIn = true;
    for (int step = 0; step < 500 && !match.IsOver(); ++step) {
      quillongames::api::game::buraco::PlayRequest play;
      if (match.Asked() == Effects::Nobody)
        match.Go();
      else if (match.Play(match.Asked(), mind).UnpackTo(&play)) {
        ++laid;
        EXPECT_FALSE(std::ranges::any_of(rules::buraco::ReadAll(play.cards()), rules::buraco::IsWild));
      }
    }
  }
  EXPECT_GT(laid, 0);
}

}  // namespace
}  // namespace localportal
