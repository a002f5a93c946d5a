#include "localportal/blackjack/blackjack.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "stage/town.h"

namespace dealt = rules::blackjack;

namespace {

struct BlackjackTable : testing::Test {
  localportal::Blackjack::Snapshot Do(dealt::Move move) {
    const auto answer = Hands.Do(Me, Hands.Newest(Me).table().match_id(), move);
    EXPECT_FALSE(answer.Refused()) << answer.Refused()->Text;
    return answer.Given();
  }
  int64_t Chips() { return Players.Find(Me.Id)->Chips; }

  stage::Town Town;
  localportal::Accounts& Players = Town.Portal().Get<localportal::Accounts>();
  localportal::Blackjack& Hands = Town.Portal().Get<localportal::Blackjack>();
  const localportal::Account Me = Players.Create("player", false);
};

}  // namespace

// Nobody can read from an answer what the house has, until it turns.
TEST_F(BlackjackTable, TheHiddenCardIsInNoAnswer) {
  rules::Chance whims(8);
  Players.Pay(Me.Id, 1'000'000);
  for (int hand = 0; hand < 300; ++hand) {
    auto told = Hands.Start(Me, 50).Given();
    for (;;) {
      const auto& table = told.table();
      const auto& house = table.dealer_hand();
      ASSERT_GE(house.cards_size(), 2);
      if (table.state().final()) break;
      ASSERT_EQ(house.cards_size(), 2);
      EXPECT_EQ(house.cards(1).ByteSizeLong(), 0u);
      EXPECT_EQ(house.values().best(), house.cards(0).values().secondary());
      for (const auto& mine : table.player_hands()) EXPECT_EQ(mine.payoff(), 0u);
      const dealt::Move move = dealt::Moves[size_t(whims.Below(int(std::size(dealt::Moves))))];
      const auto answer = Hands.Do(Me, table.match_id(), move);
      if (!answer.Refused()) told = answer.Given();
    }
    for (const auto& card : told.table().dealer_hand().cards()) EXPECT_TRUE(card.visible());
  }
}

// Nobody has to come back for that, and the portal may begin anew meanwhile.
TEST(Blackjack, AHandLeftBehindIsPlayedWithoutRiskAndPaid) {
  const auto folder = std::filesystem::temp_directory_path() / ("blackjack-" + std::to_string(getpid()));
  std::filesystem::remove_all(folder);
  stage::Town town;
  town.Restart(folder);
  const auto me = town.Portal().Get<localportal::Accounts>().Create("player", false);
  const auto chips = [&] { return town.Portal().Get<localportal::Accounts>().Find(me.Id)->Chips; };
  const int64_t before = chips();
  uint64_t seed = 0;
  const auto winsWithAThirdCard = [&] {
    const dealt::Round first(rules::Chance(seed).Next()), ended(rules::Chance(seed).Next(), "HS");
    return !first.IsOver() && !first.May(dealt::Move::Refuse) && dealt::TotalsOf(first.Mine()[0].Cards).Best == 7 &&
           dealt::TotalsOf(ended.Mine()[0].Cards).Best >= 17 && ended.Mine()[0].Ends == dealt::Result::Win;
  };
  while (!winsWithAThirdCard()) ++seed;
  auto& hands = town.Portal().Get<localportal::Blackjack>();
  hands.Seeds = rules::Chance(seed);
  hands.Start(me, 100);
  town.Run(hands.SecondsToComeBack - 10);
  EXPECT_EQ(chips(), before - 100) << "it waits for its player";
  town.Restart(folder);
  town.Run(localportal::Blackjack::SecondsToComeBack + 1);
  EXPECT_EQ(chips(), before + 100);
  town.Run(2 * localportal::Blackjack::SecondsToComeBack);
  EXPECT_EQ(chips(), before + 100) << "once";
  std::filesystem::remove_all(folder);
}

TEST_F(BlackjackTable, RefusesWhatCannotBeDoneOrPaid) {
  EXPECT_TRUE(Hands.Start(Me, 51).Refused());
  EXPECT_TRUE(Hands.Do(Me, "", dealt::Move::Hit).Refused()) << "no hand yet";
  Players.Pay(Me.Id, 100 - Chips());
  uint64_t seed = 0;
  while (!dealt::Round(rules::Chance(seed).Next()).May(dealt::Move::Double)) ++seed;
  Hands.Seeds = rules::Chance(seed);
  const auto match = Hands.Start(Me, 100).Given().table().match_id();
  EXPECT_EQ(Hands.Do(Me, match, dealt::Move::Double).Refused()->Text, "economy transaction error");
  EXPECT_TRUE(Hands.Do(Me, match + "0", dealt::Move::Stand).Refused()) << "another hand";
  EXPECT_FALSE(Hands.Do(Me, match, dealt::Move::Stand).Refused());
  const int64_t chips = Chips();
  EXPECT_TRUE(Hands.Do(Me, match, dealt::Move::Stand).Given().table().state().final()) << "it tells how it ended";
  EXPECT_EQ(Chips(), chips);
}
