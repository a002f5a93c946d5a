// Who wins a match that somebody has left.
#include "localportal/tables/lone_match.h"
#include "quillongames/api/game/rummy/rummy.pb.h"

namespace localportal {
namespace {

namespace rummy = quillongames::api::game::rummy;

const Preset& PresetFor(const std::string& game, int seats, const std::string& points = {}) {
  return *std::ranges::find_if(GameKind::Named(game)->Presets(), [&](const Preset& one) {
    return one.Seats == seats && (points.empty() || one.Chosen["points"] == points);
  });
}
void Leave(LoneMatch& match, int seat) {
  match.Do([&](Effects& effects) { match.Is->Unseat(seat, effects); });
}
// Whom the last step has paid; nobody if it hasn't ended the match.
std::vector<int> Paid(const LoneMatch& match) {
  std::vector<int> paid;
  for (const auto& effect : match.Told)
    if (effect.Kind == Effects::Kind::Pay && effect.Chips > 0) paid.push_back(effect.Seat);
  return paid;
}

struct Leaving : testing::TestWithParam<const char*> {};

// The portal plays on for them, and may come first.
TEST_P(Leaving, NobodyWhoHasLeftWinsThePot) {
  const std::string game = GetParam();
  const int seats = GameKind::Named(game)->Presets().back().Seats;
  for (uint64_t seed = 1; seed <= 8; ++seed) {
    LoneMatch match(game, PresetFor(game, seats), seed);
    const int side = match.Is->SideOf(int(seed) % seats);
    for (int seat = 0; seat < seats; ++seat)
      if (match.Is->SideOf(seat) == side) Leave(match, seat);
    Mind mind(seed);
    for (int step = 0; !match.IsOver(); ++step) {
      ASSERT_LT(step, 20'000);
      match.GoOn(mind);
    }
    const auto paid = Paid(match);
    ASSERT_FALSE(paid.empty());
    for (const int seat : paid) EXPECT_NE(match.Is->SideOf(seat), side) << "seed " << seed;
  }
}
INSTANTIATE_TEST_SUITE_P(Tables, Leaving,
                         testing::Values("rummy", "dominoes", "parcheesi", "belote", "tute", "chinchon", "buraco"));

struct RummyMatch : LoneMatch {
  explicit RummyMatch(uint64_t seed) : LoneMatch("rummy", PresetFor("rummy", 4, "100"), seed) {}
  // Until this many are out and, if asked for, a round has just ended.
  void PlayUntil(size_t out, bool isBetween) {
    Mind mind(5);
    mind.StandsIn = true;  // buys nothing
    const auto isThere = [&] { return Out().size() == out && Seen().round().ended() == isBetween; };
    while (!isThere() && !IsOver()) GoOn(mind);
  }
  rummy::Match Seen() const {
    rummy::Match seen;
    Is->Snapshot(Effects::Nobody, {}).UnpackTo(&seen);
    return seen;
  }
  std::set<int> Out() const {
    std::set<int> out;
    const auto seen = Seen();
    for (const auto& player : seen.no_returners()) out.insert(Is->SeatOf(player));
    return out;
  }
  std::vector<int> In() const {
    std::vector<int> in;
    for (int seat = 0; seat < 4; ++seat)
      if (!Out().contains(seat)) in.push_back(seat);
    return in;
  }
};

TEST(LeavingRummy, TheLastWhoIsStillInWinsAtOnce) {
  int matches = 0;
  for (uint64_t seed = 1; seed <= 6; ++seed) {
    RummyMatch match(seed);
    match.PlayUntil(1, false);
    if (match.IsOver()) continue;
    ++matches;
    const auto in = match.In();
    Leave(match, in[0]);
    EXPECT_FALSE(match.IsOver());
    Leave(match, in[1]);
    EXPECT_TRUE(match.IsOver());
    EXPECT_EQ(Paid(match), std::vector{in[2]});
  }
  EXPECT_GT(matches, 0);
}

TEST(LeavingRummy, WhoMayStillBuyTheirWayBackIsWaitedFor) {
  int matches = 0;
  for (uint64_t seed = 1; seed <= 6; ++seed)
    for (const bool returns : {false, true}) {
      RummyMatch match(seed);
      match.PlayUntil(1, true);
      if (match.IsOver()) continue;
      ++matches;
      const auto in = match.In();
      const int out = *match.Out().begin();
      Leave(match, in[0]);
      Leave(match, in[1]);
      EXPECT_FALSE(match.IsOver());
      match.Move(out, returns ? Packed(rummy::ReturnRequest()) : Packed(rummy::ReadyForNextRoundRequest()));
      EXPECT_EQ(match.IsOver(), !returns);
      if (!returns) EXPECT_EQ(Paid(match), std::vector{in[2]});
    }
  EXPECT_GT(matches, 0);
}

}  // namespace
}  // namespace localportal
