/*
 * Plays small hand-made answers through the public calls of Match and checks what a player would
 * see after each step. The fixture opens a machine, deals two cards numbered 1 to 4 and 11 to 14
 * and begins with a bet of 10. The tests fill an answer, take it, and then release its balls or
 * look at the places for extra balls. The sound test at the end needs no match.
 */
#include "videobingo/match.h"

#include <gtest/gtest.h>

#include "videobingo/sounds.h"

namespace videobingo {
namespace {

// Two cards of two rows by two; "One" is a row, "All" both.
struct VideoBingoMatch : testing::Test {
  VideoBingoMatch() {
    Machine.set_cards_rows(2);
    Machine.set_cards_columns(2);
    Machine.set_extra_balls_len(4);
    Machine.set_progressive(true);
    Machine.mutable_progressive_status()->set_bar_filled(4);
    Machine.add_allowed_bet_amounts(10);
    // Patterns must be added before Open, which copies them into shapes.
    Add("One", 3, {0});
    Add("All", 100, {0, 1});
    EXPECT_TRUE(Seen.Open(Machine));
    wire::Match match;
    for (const uint32_t first : {1u, 11u}) {
      auto& card = *match.add_cards();
      for (uint32_t cell = 0; cell < 4; ++cell) card.add_cells()->set_number(first + cell);
    }
    EXPECT_TRUE(Seen.Deal(match));
    Seen.Begin(10);
  }
  // Each row becomes one segment from column 0, which is left at its default, to column 1.
  void Add(const char* name, uint64_t pays, std::initializer_list<uint32_t> rows) {
    auto& pattern = *Machine.add_patterns();
    pattern.set_name(name);
    pattern.set_pay(pays);
    for (const uint32_t row : rows) {
      auto& segment = *pattern.add_segments();
      segment.mutable_from()->set_row(row);
      segment.mutable_to()->set_row(row);
      segment.mutable_to()->set_column(1);
    }
  }
  // The card index stays at its default, so the chance lies on the first card unless the caller
  // changes it.
  void Hot(wire::PlayMatchResponse& told, uint32_t ball, uint32_t cell, const char* pattern, uint64_t amount) {
    auto& hot = *(*told.mutable_hot_cells())[ball].add_cells();
    hot.set_cell_index(cell);
    hot.set_pattern_name(pattern);
    hot.set_amount(amount);
  }
  static void Win(wire::PlayMatchResponse& told, const char* id, const char* pattern, uint64_t amount) {
    auto& reward = *told.add_rewards();
    reward.set_id(id);
    reward.mutable_pattern_match()->set_pattern_name(pattern);
    reward.mutable_pattern_match()->set_amount(amount);
  }
  std::vector<std::string> Looks(bool isNextFree = false) {
    std::vector<std::string> looks;
    for (const auto& place : Seen.Places(true, isNextFree)) looks.push_back(place.look);
    return looks;
  }

  wire::Machine Machine;
  Match Seen;
};

}  // namespace

TEST_F(VideoBingoMatch, TellsAPrizeWithTheBallThatFillsItsPattern) {
  wire::PlayMatchResponse told;
  // Ball 50 lies on neither card. It shows that a chance can last over a ball that marks nothing.
  for (const uint32_t ball : {1, 50, 2}) told.add_balls(ball);
  Hot(told, 1, 1, "One", 30);
  // Told again for this ball, because a ball without hot cells would end the chance.
  Hot(told, 50, 1, "One", 30);
  Win(told, "a", "One", 30);
  Win(told, "a", "One", 30);  // told twice, shown once
  told.set_won(30);
  Seen.Take(told);

  Seen.Release();
  // The prize is already waiting, but cell 1 of its row is not marked yet.
  EXPECT_FALSE(Seen.Next());
  EXPECT_TRUE(Seen.HasNewChance());
  EXPECT_EQ(Seen.Cards()[0].cells[1].brings, 30);
  EXPECT_EQ(Seen.Best()->number, 2u);
  // "All" still lacks three cells here, so it doesn't hide the smaller pattern.
  EXPECT_EQ(Seen.Lacks(Seen.Shapes()[0]), std::vector{1});
  Seen.Release();
  EXPECT_FALSE(Seen.HasNewChance());
  Seen.Release();
  const auto gain = Seen.Next();
  ASSERT_TRUE(gain);
  EXPECT_EQ(gain->Chips, 30);
  Seen.Count(*gain);
  // With no ball left every waiting pattern would be given, so a second copy of "a" would show up
  // here.
  EXPECT_FALSE(Seen.Next());
  EXPECT_EQ(Seen.Cards()[0].cells[0].look, "won");
  EXPECT_EQ(Seen.Won(), 30);
}

// A number may lie on several cards. Of two that bring as much, the one that comes later on the cards is taken.
TEST_F(VideoBingoMatch, TheBestNumberBringsMostOnAllCards) {
  wire::Match match;
  // The cards hold 1 to 4 and 3 to 6, so 3 and 4 lie on both.
  for (const uint32_t first : {1u, 3u}) {
    auto& card = *match.add_cards();
    for (uint32_t cell = 0; cell < 4; ++cell) card.add_cells()->set_number(first + cell);
  }
  ASSERT_TRUE(Seen.Deal(match));
  wire::PlayMatchResponse told;
  for (const uint32_t ball : {50, 51}) told.add_balls(ball);
  const auto hot = [&](uint32_t ball, uint32_t card, uint32_t cell, uint64_t amount) {
    Hot(told, ball, cell, "One", amount);
    told.mutable_hot_cells()->at(ball).mutable_cells()->rbegin()->set_card_index(card);
  };
  hot(50, 1, 3, 50);  // 6
  hot(50, 1, 0, 30);  // 3
  hot(50, 0, 2, 30);  // 3 again
  hot(51, 1, 3, 60);
  hot(51, 1, 0, 30);
  hot(51, 0, 2, 30);
  Seen.Take(told);
  Seen.Release();
  // Number 3 brings 30 on each card, 60 in all, which beats the 50 of number 6.
  EXPECT_EQ(Seen.BestNumber(), 3u);
  Seen.Release();
  // Now both bring 60. Number 3 first appears on card 0 and number 6 only on card 1, so 6 wins the
  // tie.
  EXPECT_EQ(Seen.BestNumber(), 6u);
}

TEST_F(VideoBingoMatch, OneCardAlwaysStaysIn) {
  Seen.Turn(0);
  // Card 0 is already out, so this turn must change nothing.
  Seen.Turn(1);
  EXPECT_EQ(Seen.CardsIn(), std::vector{1u});
  wire::PlayMatchResponse told;
  told.add_balls(1);
  Seen.Take(told);
  Seen.Release();
  EXPECT_EQ(Seen.Cards()[0].cells[0].look, "") << "a card that is out marks nothing";
}

TEST_F(VideoBingoMatch, ExtraBallsLieWhereTheyWereWanted) {
  wire::PlayMatchResponse told;
  told.add_extra_balls(wire::EXTRA_BALL_TYPE_LUCKY);
  for (int ball = 0; ball < 3; ++ball) told.add_extra_balls(wire::EXTRA_BALL_TYPE_NORMAL);
  Seen.Take(told);
  // The lucky type is not free by itself; only the argument makes the first place free.
  EXPECT_EQ(Looks(true), (std::vector<std::string>{"free", "buy", "shut", "shut"}));
  EXPECT_EQ(Looks(), (std::vector<std::string>{"buy", "buy", "shut", "shut"})) << "a lucky ball may cost chips";
  EXPECT_EQ(Seen.PlaceFor(3), 0u) << "the last two open when only they are left";
  wire::ExtraBallResponse ball;
  ball.set_ball(7);
  Seen.Take(ball, *Seen.PlaceFor(1));
  // Three balls are left, one more than the last places, so these remain shut.
  EXPECT_EQ(Looks(), (std::vector<std::string>{"buy", "ball", "shut", "shut"}));
  EXPECT_EQ(Seen.PlaceFor(1), std::nullopt);
  Seen.Take(ball, 0);
  // With two left they open.
  EXPECT_EQ(Looks(), (std::vector<std::string>{"ball", "ball", "buy", "buy"}));
  wire::CollectResponse end;
  end.add_remaining_extra_balls(9);
  Seen.Take(end);
  // One ball is told for two free places, so only the first of them shows what was missed.
  EXPECT_EQ(Looks(), (std::vector<std::string>{"ball", "ball", "missed", ""}));
}

TEST_F(VideoBingoMatch, LeavesOutWhatTheCardsDoNotHave) {
  wire::PlayMatchResponse told;
  told.add_balls(1);
  Hot(told, 1, 99, "One", 30);
  Hot(told, 1, 0, "Unknown", 30);
  Win(told, "a", "Unknown", 30);
  // Cell 70 is not only off the card but would also shift past the 64 bits of the mask.
  told.add_rewards()->mutable_bar_pivot()->set_cell_index(70);
  told.add_rewards()->set_id("of a new kind");
  Seen.Take(told);
  Seen.Release();
  EXPECT_FALSE(Seen.Next());
  EXPECT_EQ(Seen.BonusBar().filled, 4);
  EXPECT_FALSE(Seen.Best());
  wire::Match other;
  // One cell where the machine has four: the cards are refused.
  other.add_cards()->add_cells();
  EXPECT_FALSE(Seen.Deal(other));
}

TEST(VideoBingoSounds, RiseWithEachNumber) {
  EXPECT_STREQ(ClipOf(Heard::Marked, 0), "note1");
  // Numbers past the last note stay on it.
  EXPECT_STREQ(ClipOf(Heard::Marked, 99), "note8");
  EXPECT_EQ(CustomSoundFX::ClipOf("unknown"), nullptr);
}

}  // namespace videobingo
