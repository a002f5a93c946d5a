// How residents play rummy.
#include "localportal/tables/lone_match.h"
#include "quillongames/api/game/rummy/rummy.pb.h"

namespace localportal::rummy {
namespace {

namespace wire = quillongames::api::game::rummy;

TEST(RummyResidents, ThrowWhatTheyHaveJustDrawnIfItIsOfNoUse) {
  LoneMatch match("rummy", GameKind::Named("rummy")->Presets().front(), 0);
  int thrownAtOnce = 0;
  std::string drawn;
  for (int step = 0; step < 100 && !match.IsOver(); ++step) {
    const int seat = match.Asked();
    if (seat == Effects::Nobody) {
      match.Go();
      continue;
    }
    Mind mind{uint64_t(step)};
    wire::DiscardRequest thrown;
    thrownAtOnce += match.Play(seat, mind).UnpackTo(&thrown) && thrown.card().SerializeAsString() == drawn;
    for (const auto& event : match.Heard<wire::DrawnFromDeckEvent>(seat)) drawn = event.card().SerializeAsString();
  }
  EXPECT_GT(thrownAtOnce, 3);
}

// Two of them alone, as fast as they think.
TEST(RummyResidents, BringAMatchForTwoToItsEnd) {
  const auto preset = std::ranges::find_if(GameKind::Named("rummy")->Presets(), [](const Preset& one) {
    return one.Seats == 2 && one.Chosen["points"] == "100";
  });
  double seconds = 0;
  constexpr int Matches = 10;
  for (uint64_t seed = 1; seed <= Matches; ++seed) {
    LoneMatch match("rummy", *preset, seed);
    Mind mind{seed};
    mind.Skill = 0.65;
    while (!match.IsOver()) {
      const auto& turn = match.Is->InTurn();
      seconds += turn.Seats.empty() ? turn.Seconds : (turn.Least + turn.Most) / 2;
      match.GoOn(mind);
    }
  }
  EXPECT_LT(seconds / 60 / Matches, 15);
}

}  // namespace
}  // namespace localportal::rummy
