// What the portal takes and refuses at its clocked tables, without the portal.
#include "localportal/tables/lone_match.h"
#include "quillongames/api/game/jogodobicho/jogodobicho.pb.h"
#include "quillongames/api/game/roulette/roulette.pb.h"

namespace localportal {
namespace {

namespace onwheel = quillongames::api::game::roulette;
namespace bicho = quillongames::api::game::jogodobicho;

// A player at the first seat, and what their last call has paid or cost.
struct Punter : LoneMatch {
  explicit Punter(const std::string& game, uint64_t seed = 3, int64_t pot = 0)
      : LoneMatch(game, GameKind::Named(game)->Presets().front(), seed, pot) {}
  template <class Request>
  Answer<std::string> Ask(const Request& request) {
    Answer<std::string> answer = std::string();
    Do([&](Effects& effects) { answer = Is->Move(0, Packed(request), effects); });
    Paid = 0;
    Payments = 0;
    for (const auto& effect : Told) {
      Paid += effect.Chips;
      Payments += bool(effect.Told);
    }
    return answer;
  }
  int64_t Paid = 0;
  int Payments = 0;
};

template <class Request = onwheel::BetRequest>
Request On(std::vector<uint32_t> numbers, int32_t chips) {
  Request request;
  for (const uint32_t number : numbers) request.add_bet()->mutable_straight_up()->set_number(number);
  request.set_bet_amount(chips);
  return request;
}

TEST(RouletteHost, TakesBetsUpToTheirLimits) {
  Punter player("roulette");
  EXPECT_FALSE(player.Ask(On({17, 20}, 100'000)).Refused());
  EXPECT_EQ(player.Paid, -200'000);
  EXPECT_FALSE(player.Ask(On({17}, 100'000)).Refused());
  EXPECT_TRUE(player.Ask(On({17}, 5)).Refused());
  EXPECT_TRUE(player.Ask(On({37}, 5)).Refused());
  EXPECT_TRUE(player.Ask(On({1}, -5)).Refused());
  EXPECT_TRUE(player.Ask(On({}, 5)).Refused());

  EXPECT_FALSE(player.Ask(On<onwheel::DeleteRequest>({17, 20}, 50'000)).Refused());
  EXPECT_EQ(player.Paid, 100'000);
  EXPECT_EQ(player.Payments, 2) << "one bet at a time";
  EXPECT_TRUE(player.Ask(On<onwheel::DeleteRequest>({20}, 50'005)).Refused());
  EXPECT_FALSE(player.Ask(onwheel::DeleteAllRequest()).Refused());
  EXPECT_EQ(player.Paid, 200'000);
  player.Go();
  EXPECT_TRUE(player.Ask(On({17}, 5)).Refused()) << "the wheel turns";
}

TEST(RouletteHost, TakesNothingThatWasMeantForAnotherRound) {
  Punter player("roulette");
  ASSERT_FALSE(player.Ask(On({17, 20}, 50)).Refused());
  const auto mayCome = [&](auto request, const char* match) {
    request.set_match_id(match);
    return !player.Ask(request).Refused();
  };
  for (const char* match : {"match", "before"}) {
    const bool isThis = match == std::string("match");
    EXPECT_EQ(mayCome(On({17}, 5), match), isThis);
    EXPECT_EQ(mayCome(On<onwheel::DeleteRequest>({17}, 5), match), isThis);
  }
  EXPECT_FALSE(mayCome(onwheel::DeleteAllRequest(), "before"));
  EXPECT_TRUE(mayCome(onwheel::DeleteAllRequest(), "match"));
  EXPECT_EQ(player.Paid, 100);
}

TEST(BichoHost, TakesEachBetOnce) {
  Punter player("jogodobicho");
  bicho::BetRequest bet;
  bet.mutable_animal()->add_value(bicho::ANIMAL_DOG);
  bet.mutable_animal()->set_id("one");
  bet.set_amount(100);
  EXPECT_FALSE(player.Ask(bet).Refused());
  EXPECT_EQ(player.Paid, -100);
  EXPECT_FALSE(player.Ask(bet).Refused());
  EXPECT_EQ(player.Paid, 0);
  bet.mutable_animal()->set_id("two");
  bet.set_amount(101);
  EXPECT_TRUE(player.Ask(bet).Refused()) << "no such stake";
  bet.set_amount(100);
  for (int i = 0; i < 5; ++i) bet.mutable_animal()->add_value(bicho::ANIMAL_COW);
  EXPECT_TRUE(player.Ask(bet).Refused()) << "too many animals";
  player.Go();
  bet.mutable_animal()->clear_value();
  bet.mutable_animal()->add_value(bicho::ANIMAL_COW);
  bet.mutable_animal()->set_id("one");
  EXPECT_FALSE(player.Ask(bet).Refused()) << "its answer got lost";
  bet.mutable_animal()->set_id("two");
  const auto late = player.Ask(bet);
  ASSERT_TRUE(late.Refused());
  EXPECT_NE(late.Refused()->Text.find("code(300104)"), std::string::npos);
}

// Half of all endings cost little with the least stake.
TEST(BichoHost, GivesTheJackpotByTheStake) {
  constexpr int Matches = 100;
  constexpr int64_t Pot = 20'000;
  const auto wins = [](uint32_t stake) {
    int won = 0;
    for (uint64_t seed = 0; seed < Matches; ++seed) {
      Punter player("jogodobicho", seed, Pot);
      for (uint32_t number = 0; number < 50; ++number) {
        bicho::BetRequest bet;
        bet.mutable_advanced()->set_unit_type(bicho::UNIT_TYPE_DOZEN);
        bet.mutable_advanced()->set_value(number);
        bet.mutable_advanced()->set_id(std::to_string(number));
        bet.set_amount(stake);
        EXPECT_FALSE(player.Ask(bet).Refused());
      }
      for (; !player.IsOver(); player.Go())
        won += int(std::ranges::count(player.Told, Effects::Kind::WinPot, &Effects::Effect::Kind));
    }
    return won;
  };
  EXPECT_EQ(wins(10), 0);
  EXPECT_NEAR(wins(5'000), Matches * 50 * 5'000 / 100 / Pot, 8) << "a hundredth of the stakes";
}

}  // namespace
}  // namespace localportal
