/*
 * Checks prizes and hints on hands written as text, then dealing and exchanging with many seeds,
 * and last what the hints earn in the long run. Hand turns text into cards and Told turns marks
 * into a row of x and -, so that each case shows side by side which cards count. The seeds are
 * fixed, so each run sees the same cards.
 */
#include "rules/drawpoker.h"

#include <gmock/gmock.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <string>

namespace rules::drawpoker {
namespace {

// "Kh 10s …", "*" is the joker.
Cards Hand(const std::string& text) {
  Cards hand;
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    if (word == "*") {
      hand.push_back(Joker);
      continue;
    }
    const std::string rank = word.substr(0, word.size() - 1);
    // The last letter is the suit and the rest is the rank. The place in "JQKA" gives 11 to 14,
    // and "10" isn't found there, so it is read as a number.
    const auto face = std::string("JQKA").find(rank);
    hand.push_back(
        {face == std::string::npos ? std::stoi(rank) : 11 + int(face), 1 + int(std::string("hdcs").find(word.back()))});
  }
  return hand;
}
std::string Told(Marks marks) {
  std::string text;
  // Starts with the first card, while a bitset's own to_string would start with the last.
  for (size_t i = 0; i < 5; ++i) text += marks[i] ? 'x' : '-';
  return text;
}

}  // namespace

TEST(DrawPoker, NamesEachPrizeAndTheCardsThatMakeIt) {
  const struct {
    const char* Cards;
    Prize Is;
    const char* Counts;
  } cases[] = {
      {"10s Ks As Js Qs", Prize::RoyalFlush, "xxxxx"},  {"* Ah Kh Qh 10h", Prize::JokerRoyal, "xxxxx"},
      {"* Kh Qh Jh 9h", Prize::StraightFlush, "xxxxx"}, {"Ah 2h 3h 4h 5h", Prize::StraightFlush, "xxxxx"},
      {"* Ah 2h 3h 4h", Prize::StraightFlush, "xxxxx"}, {"* Qh Qd Qc Qs", Prize::Five, "xxxxx"},
      {"7h 9d 9c 9h 9s", Prize::Four, "-xxxx"},         {"* 4h 9d 4c 4s", Prize::Four, "xx-xx"},
      {"* Kh Kd 5h 5c", Prize::FullHouse, "xxxxx"},     {"2h 9h 7h Kh *", Prize::Flush, "xxxxx"},
      {"* 9h 8d 6c 5h", Prize::Straight, "xxxxx"},      {"Ah 2d * 5c 3h", Prize::Straight, "xxxxx"},
      {"Ah Kd 2c 3h 4h", Prize::None, "-----"},         {"* 2h 2d 9c 8h", Prize::Three, "xxx--"},
      {"2h 9d 2d 9c 8h", Prize::TwoPairs, "xxxx-"},     {"Kh Kd 3c 7h 8h", Prize::Pair, "xx---"},
      {"* 3h 9d Kc 7h", Prize::Pair, "x--x-"},          {"* 3h 9d Qc 7h", Prize::None, "-----"},
      {"Qh Qd 3c 7h 8h", Prize::None, "-----"},
  };
  // The cases include hands that nearly miss: a pair of queens wins nothing, nor does the joker
  // beside a queen, while beside a king it makes a pair.
  for (const auto& one : cases) {
    const Play play = PlayOf(Hand(one.Cards));
    EXPECT_EQ(play.Is, one.Is) << one.Cards;
    EXPECT_EQ(Told(play.Counts), one.Counts) << one.Cards;
  }
}

TEST(DrawPoker, HintsHoldWhatIsWorthMost) {
  const struct {
    const char *Cards, *Held;
  } cases[] = {
      {"3h 9d 3d 3c 8h", "x-xx-"},                                // three of a kind
      {"Kh Kd Qh Jh 10h", "x-xxx"},                               // four to a royal flush, rather than a pair of kings
      {"* 6h 7h 9h Kd", "xxxx-"},   {"Ah 9h 4h Ac 2h", "x--x-"},  // a pair of aces, rather than a flush that may come
      {"Qh 9h 4h Qc 2h", "xxx-x"},                                // four of a suit, rather than a pair of queens
      {"5h 6d 7c 8h 5c", "x---x"},                                // a pair, rather than four in a row
      {"Ah 6d 7c 8h 5c", "-xxxx"},  {"2h 3h 5h 9d Kc", "xxx--"}, {"Ah 3d 9c 7h Kd", "x---x"},
      {"2h 4d 9c 7h Jd", "-----"},  {"* 2h 6d 9c Jh", "x----"},  // always the joker
  };
  // Where a hand offers several things to hold, the case fixes which of them goes first, so
  // changing the order of the rules in Hints shows up here.
  for (const auto& one : cases) EXPECT_EQ(Told(Hints(Hand(one.Cards))), one.Held) << one.Cards;
}

TEST(DrawPoker, ExchangesOnlyWhatIsNotHeldForCardsThatWereNotThere) {
  for (uint64_t seed = 0; seed < 500; ++seed) {
    Chance chance(seed);
    const Cards dealt = Deal(chance);
    // The five lowest bits of the seed, so each of the 32 ways to hold cards comes up at least 15
    // times.
    const Marks held(seed % 32);
    Cards now = Exchange(dealt, held, chance);
    for (size_t i = 0; i < 5; ++i) {
      // Works both ways: a held card stays in its place, and any other must change.
      ASSERT_EQ(now[i] == dealt[i], held[i]);
      ASSERT_TRUE(held[i] || !std::ranges::count(dealt, now[i]));
    }
    // Once sorted, equal cards would be neighbours.
    std::ranges::sort(now);
    ASSERT_TRUE(std::ranges::adjacent_find(now) == now.end());
  }
}

// Best play would get back 95.7 %. `./test --times 1000000 DrawPokerOdds` counts more of them.
TEST(DrawPokerOdds, HintsGiveBackMostOfTheStakes) {
  const char* times = std::getenv("VELTRA_TIMES");
  // The variable sets the number of rounds; without it there are 100'000.
  const int rounds = times ? std::atoi(times) : 100'000;
  Chance chance(37);
  double won = 0, squares = 0;
  for (int i = 0; i < rounds; ++i) {
    const Cards dealt = Deal(chance);
    // Hints sees only the dealt cards, and the same source of chance then supplies the new ones.
    const double wins = double(Pays(PlayOf(Exchange(dealt, Hints(dealt), chance)).Is));
    won += wins;
    squares += wins * wins;
  }
  // The spread of the mean, from the squares alone. Leaving out the square of the mean makes it
  // slightly too wide.
  const double back = won / rounds, spread = std::sqrt(squares / rounds / rounds);
  std::printf("%d rounds gave back %.3f %% ± %.3f\n", rounds, 100 * back, 100 * spread);
  // Allows four spreads, but never less than 0.005, however many rounds are played.
  EXPECT_NEAR(back, 0.944, std::max(0.005, 4 * spread));
}

}  // namespace rules::drawpoker
