// What the portal takes and refuses at its clocked tables, without the portal.
#include <gmock/gmock.h>

#include "localportal/tables/hosts.h"
#include "quillongames/api/game/jogodobicho/jogodobicho.pb.h"
#include "quillongames/api/game/roulette/roulette.pb.h"

namespace localportal {
namespace {

namespace onwheel = quillongames::api::game::roulette;
namespace bicho = quillongames::api::game::jogodobicho;

struct OneSeat {
  explicit OneSeat(const std::string& game) : Kind(*GameKind::Named(game)), Is(Kind.Make()) {
    Game::Deal deal;
    deal.MatchId = "match";
    deal.Seats = {{"7", "Ana", 1'000'000}, {}};
    deal.Options = Kind.Presets().front().Options;
    deal.Began = 1;
    deal.Seed = 3;
    Is->GatherFor(deal);
    Effects effects(2);
    Is->StartFor(deal, effects);
  }
  template <class Request>
  Answer<std::string> Do(const Request& request) {
    Effects effects(2);
    const auto answer = Is->Move(0, Packed(request), effects);
    Paid = 0;
    Told.clear();
    for (const auto& effect : effects.List) {
      Paid += effect.Chips;
      if (effect.Told) Told.push_back(effect.Told(0));
    }
    return answer;
  }
  void Go() {
    Effects effects(2);
    Is->Go(effects);
  }
  const GameKind& Kind;
  std::unique_ptr<Game> Is;
  int64_t Paid = 0;
  std::vector<Any> Told;
};

template <class Request = onwheel::BetRequest>
Request On(std::vector<uint32_t> numbers, int32_t chips) {
  Request request;
  for (const uint32_t number : numbers) request.add_bet()->mutable_straight_up()->set_number(number);
  request.set_bet_amount(chips);
  return request;
}

TEST(RouletteHost, TakesBetsUpToTheirLimits) {
  OneSeat table("roulette");
  EXPECT_FALSE(table.Do(On({17, 20}, 100'000)).Refused());
  EXPECT_EQ(table.Paid, -200'000);
  EXPECT_FALSE(table.Do(On({17}, 100'000)).Refused());
  EXPECT_TRUE(table.Do(On({17}, 5)).Refused());
  EXPECT_TRUE(table.Do(On({37}, 5)).Refused());
  EXPECT_TRUE(table.Do(On({1}, -5)).Refused());
  EXPECT_TRUE(table.Do(On({}, 5)).Refused());

  EXPECT_FALSE(table.Do(On<onwheel::DeleteRequest>({17, 20}, 50'000)).Refused());
  EXPECT_EQ(table.Paid, 100'000);
  EXPECT_EQ(table.Told.size(), 2u) << "one bet at a time";
  EXPECT_TRUE(table.Do(On<onwheel::DeleteRequest>({20}, 50'005)).Refused());
  EXPECT_FALSE(table.Do(onwheel::DeleteAllRequest()).Refused());
  EXPECT_EQ(table.Paid, 200'000);
  table.Go();
  EXPECT_TRUE(table.Do(On({17}, 5)).Refused()) << "the wheel turns";
}

TEST(BichoHost, TakesEachBetOnce) {
  OneSeat table("jogodobicho");
  bicho::BetRequest bet;
  bet.mutable_animal()->add_value(bicho::ANIMAL_DOG);
  bet.mutable_animal()->set_id("one");
  bet.set_amount(100);
  EXPECT_FALSE(table.Do(bet).Refused());
  EXPECT_EQ(table.Paid, -100);
  EXPECT_FALSE(table.Do(bet).Refused());
  EXPECT_EQ(table.Paid, 0);
  bet.mutable_animal()->set_id("two");
  bet.set_amount(101);
  EXPECT_TRUE(table.Do(bet).Refused()) << "no such stake";
  bet.set_amount(100);
  for (int i = 0; i < 5; ++i) bet.mutable_animal()->add_value(bicho::ANIMAL_COW);
  EXPECT_TRUE(table.Do(bet).Refused()) << "too many animals";
  table.Go();
  bet.mutable_animal()->clear_value();
  bet.mutable_animal()->add_value(bicho::ANIMAL_COW);
  const auto late = table.Do(bet);
  ASSERT_TRUE(late.Refused());
  EXPECT_NE(late.Refused()->Text.find("code(300104)"), std::string::npos);
}

}  // namespace
}  // namespace localportal
