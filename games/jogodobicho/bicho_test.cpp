#include <gtest/gtest.h>

#include "jogodobicho/state.h"
#include "stage/text_form.h"

namespace jogodobicho {
namespace {

using stage::From;

TEST(BichoState, KnowsItsBetsByTheirIds) {
  State state("me", From<MatchSnapshot>("id: 'm' players { id: 'me' }"));
  (*state.Own.Is)["mine1"] = {{.Animals = {3}}, 25};
  (*state.Own.Is)["mine2"] = {{.Animals = {4}}, 50};
  state.Take(From<PlacedBetEvent>("animal { id: 'mine1' value: ANIMAL_DONKEY }"));
  state.Take(From<PlacedBetEvent>("animal { id: 'other' value: ANIMAL_COW }"));
  state.Take(From<MatchStartedEvent>(""));
  state.Take(From<PlacedBetEvent>("player { id: 'ana' } animal { id: 'hers' value: ANIMAL_COW }"));
  ASSERT_EQ(state.Bets.size(), 1u) << "nobody is named, so the others may be anybody's";
  EXPECT_EQ(state.Bets.at("mine1").Stake, 25);

  // The line breaks, and nothing is told again.
  State back("me", From<MatchSnapshot>("id: 'm' players { id: 'me' }"));
  back.Keep(state);
  back.Take(
      From<BetsResultsEvent>("results { animal { id: 'mine1' } amount: 300 } results { animal { id: 'mine2' } "
                             "amount: 600 } results { animal { id: 'other' } amount: 900 }"));
  EXPECT_EQ(back.PrizeInAll(), 900);
}

TEST(BichoState, OffersDearStakesWhereThereIsNoLimit) {
  const State state("me", From<MatchSnapshot>("match_settings { bet_minimum: 20 possible_bets: [10, 25, 50] }"));
  EXPECT_EQ(state.Stakes(), (std::vector<int64_t>{25, 50}));
}

}  // namespace
}  // namespace jogodobicho
