// Matches of chinchón among residents, without a table around them.
#include <numeric>

#include "localportal/tables/chinchon.h"
#include "localportal/tables/lone_match.h"
#include "quillongames/api/game/chinchon/chinchon.pb.h"
#include "rules/cards_told.h"

namespace localportal::chinchon {
namespace {

using rules::Cards;
using wire::Match;

TEST(ChinchonGame, GoesOnWithoutWhoLeaves) {
  rules::Chance chance(5);
  std::vector<const Preset*> forFour;
  for (const auto& preset : GameKind::Named("chinchon")->Presets())
    if (preset.Seats == 4) forFour.push_back(&preset);
  for (int round = 0; round < 100; ++round) {
    const Preset& preset = *chance.OneOf(forFour);
    std::vector<int64_t> chips(4);
    LoneMatch match("chinchon", preset, chance.Next());
    const auto count = [&] {
      for (const auto& one : match.Told)
        if (one.Kind == Effects::Kind::Pay) chips[size_t(one.Seat)] += one.Chips;
    };
    count();
    const int leaver = chance.Below(4), leavesAt = chance.Below(80);
    bool hasLeft = false;
    for (int step = 0; !match.IsOver(); ++step) {
      ASSERT_LT(step, 5000) << "round " << round;
      const auto& turn = match.Is->InTurn();
      const auto& asked = turn.Seats.empty() && chance.Below(2) ? turn.MayMove : turn.Seats;
      if (step == leavesAt) {
        hasLeft = true;
        match.Do([&](Effects& effects) { match.Is->Unseat(leaver, effects); });
      } else if (asked.empty()) {
        match.Go();
      } else {
        Mind mind(chance.Next());
        mind.Bold = 1;
        match.Play(asked.front(), mind);
      }
      count();
      Match seen;
      match.Is->Snapshot(Effects::Nobody, {}).UnpackTo(&seen);
      if (hasLeft) EXPECT_NE(seen.playing(), match.Is->Dealt().Seats[size_t(leaver)].Player);
    }
    EXPECT_EQ(std::accumulate(chips.begin(), chips.end(), int64_t()), 0);
    if (hasLeft) EXPECT_LE(chips[size_t(leaver)], -int64_t(preset.Chosen.Bet));
  }
}

TEST(ChinchonResidents, DontCloseThemselvesOut) {
  Match seen;
  seen.set_playing("10");
  seen.set_drawn(true);
  seen.mutable_options()->set_mode(wire::MODE_CLASSIC);
  seen.mutable_options()->set_points_limit(50);
  auto& me = *seen.add_players();
  me.set_id("10");
  rules::Put(Cards{{1, 1}, {2, 1}, {3, 1}, {5, 3}, {5, 4}, {5, 1}, {4, 4}, {12, 4}}, me.mutable_cards());
  for (const auto& [points, closes] : {std::pair(45, true), {46, false}}) {
    (*seen.mutable_points())["10"] = points;
    Mind mind(1);
    EXPECT_EQ(NextCall(seen, 0, mind).Is<wire::CloseRoundRequest>(), closes) << points;
  }
}

// The portal plays on for people who have all gone away.
TEST(ChinchonGame, EndsThoughNobodyIsThere) {
  LoneMatch match("chinchon", GameKind::Named("chinchon")->Presets().front(), 1);
  rules::Chance whims(1);
  for (int step = 0; !match.IsOver(); ++step) {
    ASSERT_LT(step, 3000);
    Mind mind(whims.Next());
    mind.StandsIn = true;
    match.GoOn(mind);
  }
}

// Two who never close reach the limit together: the lower score wins, whoever was better in the last round.
TEST(ChinchonGame, TheLowestScoreWinsIfAllReachTheLimit) {
  const auto& presets = GameKind::Named("chinchon")->Presets();
  const auto preset = std::ranges::find_if(
      presets, [](const Preset& one) { return one.Seats == 2 && one.Chosen["mode"] == "CHINCHON_MODE_CLASSIC"; });
  ASSERT_NE(preset, presets.end());
  LoneMatch match("chinchon", *preset, 27);
  wire::RoundEndedEvent last;
  int paid = Effects::Nobody;
  while (!match.IsOver()) {
    if (const int seat = match.Asked(); seat == Effects::Nobody) {
      match.Go();
    } else {
      Match seen;
      match.Is->Snapshot(seat, {}).UnpackTo(&seen);
      Any move = Packed(wire::TakeFromDeckRequest());
      if (seen.playing().empty()) {
        move = Packed(wire::ReadyForNextRoundRequest());
      } else if (seen.drawn()) {  // and throw the same card
        wire::DiscardRequest discard;
        *discard.mutable_card() = *seen.players(seat).cards().rbegin();
        move = Packed(discard);
      }
      match.Move(seat, move);
    }
    for (const auto& event : match.Heard<wire::RoundEndedEvent>()) last = event;
    for (const auto& one : match.Told)
      if (one.Kind == Effects::Kind::Pay && one.Chips > 0) paid = one.Seat;
  }
  EXPECT_EQ(last.match_summary().at("10"), 68);
  EXPECT_EQ(last.match_summary().at("11"), 65);
  EXPECT_EQ(last.winner(), "10");
  EXPECT_EQ(paid, 1);
}

}  // namespace
}  // namespace localportal::chinchon
