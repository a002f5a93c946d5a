#include "localportal/accounts/pots.h"

#include <gtest/gtest.h>

#include "localportal/accounts/accounts.h"
#include "localportal/tables/tables.h"
#include "stage/town.h"

namespace localportal {

TEST(Pots, GrowWithEachStakeUntilSomebodyWinsThem) {
  stage::Town town;
  auto& pots = town.Portal().Get<Pots>();
  auto& tables = town.Portal().Get<Tables>();
  auto& accounts = town.Portal().Get<Accounts>();
  const int64_t winner = accounts.Create("Lucky", false).Id, before = accounts.Find(winner)->Chips;
  const int64_t all = tables.Chips();
  std::vector<int64_t> heard;
  pots.AtChange([&](const std::string& name, const Pots::Pot& pot) {
    if (name == "golden") heard.push_back(pot.Won);
  });

  EXPECT_EQ(pots.Read("golden").Chips, Pots::First);
  for (int i = 0; i < 300; ++i) pots.Feed("golden", 50);
  pots.Feed("other", 1'000'000);
  EXPECT_EQ(pots.Read("golden").Chips, Pots::First + 150) << "halves of a chip count, too";
  EXPECT_EQ(pots.Win("golden", winner), Pots::First + 150);
  EXPECT_EQ(accounts.Find(winner)->Chips, before + Pots::First + 150);
  EXPECT_EQ(tables.Chips(), all);
  const auto now = pots.Read("golden");
  EXPECT_EQ(std::tuple(now.Chips, now.Winner, now.Won), std::tuple(Pots::First, winner, Pots::First + 150));

  // What is taken back with the stake was never won.
  EXPECT_THROW(town.Portal().Get<Database>().Together([&] {
    pots.Win("golden", winner);
    throw std::runtime_error("the disk is full");
  }),
               std::runtime_error);
  town.Until([&] { return !heard.empty(); });
  town.Settle();
  EXPECT_EQ(heard, std::vector<int64_t>{Pots::First + 150});
  EXPECT_EQ(accounts.Find(winner)->Chips, before + Pots::First + 150);
}

TEST(Pots, GiveBackAHundredthOfTheStakesUpToATenthOfThem) {
  rules::Chance chance(39);
  const int64_t pot = 20'000, tenth = 2'000;
  for (const int64_t stake : {tenth, 50 * tenth}) {
    int wins = 0;
    for (int i = 0; i < 1'000'000; ++i) wins += Pots::IsWonBy(stake, pot, chance);
    EXPECT_NEAR(double(wins) * double(pot) / 1e6 / double(tenth), 0.01, 0.001) << stake;
  }
  for (int i = 0; i < 100'000; ++i) ASSERT_FALSE(Pots::IsWonBy(tenth, pot - 1, chance));
}

}  // namespace localportal
