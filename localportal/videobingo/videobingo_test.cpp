/*
 * Plays the machine against a portal set up for the test and checks its answers against the
 * player's chips. The fixture deals and plays matches for one account; the tests then follow the
 * money through thousands of matches, ask for the same thing twice, leave cards out, send stakes
 * that must be refused and walk through the lesson.
 */
#include "localportal/videobingo/videobingo.h"

#include <gtest/gtest.h>

#include <cstring>
#include <set>

#include "stage/town.h"

namespace wire = quillongames::api::videobingo;

namespace {

// The order of the members matters: the references come out of Town's portal, and Me is created
// through Players. Me is a copy made at the start, so its own Chips do not follow later payments.
struct VideoBingoMachine : testing::Test {
  // A match of this player, played for 5 chips on each card.
  wire::PlayMatchResponse Play(const wire::Match& match, std::vector<uint32_t> cards = {0, 1, 2, 3}, uint64_t bet = 5) {
    wire::PlayMatchRequest request;
    request.set_match_id(match.id());
    // The request carries the sum over the cards, so 5 on four cards is sent as 20.
    request.set_bet_amount(bet * cards.size());
    request.mutable_selected_cards()->Add(cards.begin(), cards.end());
    const auto answer = Machine.Play(Me, request);
    EXPECT_FALSE(answer.Refused()) << answer.Refused()->Text;
    return answer.Given();
  }
  template <class Condition>
  std::pair<wire::Match, wire::PlayMatchResponse> First(Condition isSo) {
    // Every try is a new match that is paid for, so the player needs enough chips to last until
    // the condition is met.
    for (;;) {
      const auto match = Machine.Deal(Me, "");
      const auto told = Play(match);
      if (isSo(told)) return {match, told};
    }
  }
  // Asks the accounts instead of Me, whose copy is out of date after the first payment.
  int64_t Chips() { return Players.Find(Me.Id)->Chips; }

  stage::Town Town;
  localportal::Accounts& Players = Town.Portal().Get<localportal::Accounts>();
  localportal::VideoBingo& Machine = Town.Portal().Get<localportal::VideoBingo>();
  const localportal::Account Me = Players.Create("player", false);
};

}  // namespace

// With every extra ball bought: all that was told is paid, and whatever is asked for again is free.
TEST_F(VideoBingoMachine, PaysWhatItTells) {
  // A fixed seed makes each run see the same matches, so the rare things expected at the end can't
  // come and go.
  Machine.Seeds = rules::Chance(3);
  Players.Pay(Me.Id, 10'000'000);
  std::set<wire::ExtraBallType> types;
  bool hadWheel = false, hadRecords = false;
  wire::Match match;
  for (int i = 0; i < 4000; ++i) {
    const auto parent = match;
    // One match in five gets new cards, the first included; the others keep those of the match
    // before.
    match = Machine.Deal(Me, i % 5 ? parent.id() : "");
    EXPECT_EQ(match.id().size(), 26u);
    if (i % 5) EXPECT_EQ(match.cards(0).SerializeAsString(), parent.cards(0).SerializeAsString());
    int64_t chips = Chips(), won = 0;
    // The won in an answer is the total of the match, so only its growth since the last answer may
    // have reached the account. After a cost of 20 and a total of 15, a next ball at 12 that lifts
    // the total to 40 must change the chips by 13.
    const auto look = [&](const auto& told, int64_t cost) {
      ASSERT_EQ(Chips(), chips - cost + int64_t(told.won()) - won);
      ASSERT_EQ(int64_t(told.wallet_balance()), Chips());
      chips = Chips();
      won = int64_t(told.won());
      std::set<std::string> before;
      for (const auto& reward : told.rewards()) {
        // Cutting off "multi-collect" leaves an ending such as "-2-Bonus", and the line with that
        // ending has to stand earlier in the same answer.
        if (reward.has_multi_collect_bonus())
          EXPECT_TRUE(before.contains("pattern-match" + reward.id().substr(strlen("multi-collect"))));
        before.insert(reward.id());
        hadRecords |= reward.has_multi_collect_bonus();
        hadWheel |= reward.has_roulette_bonus();
      }
    };
    const auto told = Play(match);
    look(told, 20);
    // One entry for each of the thirty balls, the empty ones included.
    EXPECT_EQ(told.hot_cells_size(), 30);
    // Sizes are compared, not bytes, because protobuf promises no order for the entries of a map
    // such as the hot cells.
    EXPECT_EQ(Play(match).SerializeAsString().size(), told.SerializeAsString().size());
    ASSERT_EQ(Chips(), chips) << "asked for again, it is free";
    uint64_t price = told.next_ball_price();
    std::set<uint32_t> drawn(told.balls().begin(), told.balls().end());
    for (int position = 0; position < told.extra_balls_size(); ++position) {
      const auto type = told.extra_balls(position);
      types.insert(type);
      uint32_t number = 0;
      // Picks the lowest number that has not come yet, since a lucky ball is refused without a
      // number or with a drawn one.
      if (type == wire::EXTRA_BALL_TYPE_LUCKY) do
          ++number;
        while (drawn.contains(number));
      const auto answer = Machine.Extra(Me, match.id(), uint32_t(position), number);
      ASSERT_FALSE(answer.Refused());
      const auto extra = answer.Given();
      // The price still comes from the answer before this ball, and it must be above 0 exactly
      // when the ball is a paid one.
      EXPECT_EQ(price > 0, type == wire::EXTRA_BALL_TYPE_NORMAL);
      look(extra, int64_t(price));
      EXPECT_TRUE(drawn.insert(extra.ball()).second);
      EXPECT_TRUE(extra.hot_cells().contains(extra.ball()));
      price = extra.next_ball_price();
      // Sends 0 even where a number was chosen: a position already taken gives its stored ball and
      // ignores the number.
      EXPECT_EQ(Machine.Extra(Me, match.id(), uint32_t(position), 0).Given().ball(), extra.ball());
      ASSERT_EQ(Chips(), chips);
    }
    EXPECT_EQ(int64_t(Machine.Collect(Me, match.id()).Given().won()), won);
    ASSERT_EQ(Chips(), chips);
  }
  // Free, lucky and paid balls must all have turned up, or the loop above has not tested them.
  EXPECT_EQ(types.size(), 3u);
  EXPECT_TRUE(hadWheel && hadRecords);
}

TEST_F(VideoBingoMachine, ShowsWhatWasNotBought) {
  Players.Pay(Me.Id, 1'000'000);
  // A price after the thirty balls means that the first extra ball is a paid one, so it can be
  // taken without a number.
  const auto [match, told] = First([](const auto& one) { return one.extra_balls_size() > 0 && one.next_ball_price(); });
  const auto bought = Machine.Extra(Me, match.id(), 0, 0).Given();
  const auto collected = Machine.Collect(Me, match.id()).Given();
  // Ten places less the one that was bought.
  EXPECT_EQ(collected.remaining_extra_balls_size(), 9);
  EXPECT_TRUE(Machine.Extra(Me, match.id(), 1, 0).Refused()) << "it is over";
  EXPECT_EQ(Machine.Extra(Me, match.id(), 0, 0).Given().ball(), bought.ball());
}

TEST_F(VideoBingoMachine, LeavesCardsOut) {
  Players.Pay(Me.Id, 1'000'000);
  for (int i = 0; i < 300; ++i) {
    // With only card 2 in play, lines, near misses and the cell that moves the bar must all keep
    // to it, although balls still fall on the other cards.
    const auto told = Play(Machine.Deal(Me, ""), {2});
    for (const auto& reward : told.rewards()) {
      if (reward.has_pattern_match()) EXPECT_EQ(reward.pattern_match().card_index(), 2u);
      if (reward.has_bar_pivot()) EXPECT_EQ(reward.bar_pivot().card_index(), 2u);
    }
    for (const auto& [_, hot] : told.hot_cells())
      for (const auto& cell : hot.cells()) EXPECT_EQ(cell.card_index(), 2u);
  }
}

TEST_F(VideoBingoMachine, RefusesWhatCannotBePlayedOrPaid) {
  const auto match = Machine.Deal(Me, "");
  // Gives the refusal's text, or an empty one if the stake was accepted. All cases use the same
  // match, which stays unplayed because each of them is refused.
  const auto refuses = [&](uint64_t amount, std::vector<uint32_t> cards, const localportal::Account& who) {
    wire::PlayMatchRequest request;
    request.set_match_id(match.id());
    request.set_bet_amount(amount);
    request.mutable_selected_cards()->Add(cards.begin(), cards.end());
    const auto answer = Machine.Play(who, request);
    return answer.Refused() ? answer.Refused()->Text : "";
  };
  // In turn: no cards, a card named twice, a card that does not exist, a sum that four cards can't
  // share, 7 on each card, which is no allowed bet, and a match of another player.
  EXPECT_NE(refuses(20, {}, Me), "");
  EXPECT_NE(refuses(20, {0, 0, 1, 2}, Me), "");
  EXPECT_NE(refuses(20, {0, 1, 2, 4}, Me), "");
  EXPECT_NE(refuses(21, {0, 1, 2, 3}, Me), "");
  EXPECT_NE(refuses(28, {0, 1, 2, 3}, Me), "");
  EXPECT_NE(refuses(20, {0, 1, 2, 3}, Players.Create("somebody", false)), "");
  // Dealt but not played, the match gives neither extra balls nor a collection.
  EXPECT_TRUE(Machine.Extra(Me, match.id(), 0, 0).Refused());
  EXPECT_TRUE(Machine.Collect(Me, match.id()).Refused());
  // Leaves 19 chips, one less than the stake, and the refusal must not take any of them.
  Players.Pay(Me.Id, 19 - Chips());
  EXPECT_EQ(refuses(20, {0, 1, 2, 3}, Me), "economy transaction error");
  EXPECT_EQ(Chips(), 19);
}

TEST_F(VideoBingoMachine, LeadsANewcomerToTheBonus) {
  const auto match = Machine.DealFirst(Me);
  const auto told = Play(match);
  EXPECT_EQ(told.extra_balls_size(), 10);
  for (uint32_t position = 0; position < 10; ++position) {
    const int64_t before = Chips();
    const auto extra = Machine.Extra(Me, match.id(), position, 0).Given();
    if (position < 3) EXPECT_GE(Chips(), before) << "these are free";
    bool isBonus = false;
    for (const auto& reward : extra.rewards()) isBonus |= reward.has_multi_collect_bonus();
    // Positions count from 0, so the picking game has to come with the third extra ball, the last
    // free one, and with no other.
    EXPECT_EQ(isBonus, position == 2);
  }
}

TEST_F(VideoBingoMachine, ANewcomersLuckIsSmallAndComesOnce) {
  // Both are dealt before either is played, so the last check shows that the stake on the first
  // closes the second too.
  const auto first = Machine.DealFirst(Me), second = Machine.DealFirst(Me);
  const auto isRefused = [&](const wire::Match& match, uint64_t stake) {
    wire::PlayMatchRequest request;
    request.set_match_id(match.id());
    request.set_bet_amount(stake);
    for (const uint32_t card : {0, 1, 2, 3}) request.add_selected_cards(card);
    return Machine.Play(Me, request).Refused().has_value();
  };
  // 500 on each card is above the lowest bet, and 2,000 is more than a tenth of the chips; 800 is
  // not.
  EXPECT_TRUE(isRefused(first, 2'000)) << "of 10,000";
  EXPECT_FALSE(isRefused(first, 800));
  // Not refused, although the lesson is used up by now: a played match is told again before that
  // is checked.
  EXPECT_FALSE(isRefused(first, 800)) << "the same again";
  EXPECT_TRUE(isRefused(second, 20));
}
