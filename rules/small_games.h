#pragma once
#include <algorithm>
#include <array>
#include <cstdint>
#include <string>

#include "rules/cards.h"

// What the small games beside bingo pay, and how a card is named on their line.
namespace rules::bingo {

constexpr int64_t FreeBet = 30;  // what a play counts that costs nothing

// Three figures from 1 to 7, each as likely as the others.
struct SmallSlot {
  using Figures = std::array<int, 3>;
  static constexpr std::string_view Letters = "dcbagfe";  // of the figures on the line

  enum Kind { Nothing, Chips, Experience, FreeSpin };
  struct Outcome {
    Kind Is = Nothing;
    int64_t Times = 0;  // the bet
  };
  // Three of a figure, from ones to sevens
  static constexpr std::array<int64_t, 7> Triples = {5, 10, 20, 30, 40, 50, 100};

  static constexpr Outcome OutcomeOf(const Figures& figures) {
    constexpr std::array<Outcome, 7> pairs = {{{}, {}, {}, {FreeSpin, 1}, {Experience, 1}, {Chips, 1}, {Chips, 2}}};
    for (int figure = 7; figure > 0; --figure) {
      const auto count = std::count(figures.begin(), figures.end(), figure);
      if (count == 3) return {Chips, Triples[size_t(figure - 1)]};
      if (count == 2) return pairs[size_t(figure - 1)];
    }
    return {};
  }
};

struct CardWords {
  std::string Value, Suit;
};
// Of a deck of draw poker: ranks 2 to 14, suits 1 to 4, and a joker.
constexpr std::array<const char*, 15> CardValues = {"",      "JOKER", "TWO", "THREE", "FOUR",  "FIVE", "SIX", "SEVEN",
                                                    "EIGHT", "NINE",  "TEN", "JACK",  "QUEEN", "KING", "ACE"};
constexpr std::array<const char*, 5> CardSuits = {"JOKER", "HEARTS", "DIAMONDS", "CLUBS", "SPADES"};
inline CardWords WordsOf(const rules::Card& card) {
  return {CardValues.at(size_t(card.Rank)), CardSuits.at(size_t(card.Suit))};
}
// No card if there are no such words.
inline rules::Card CardOf(const CardWords& words) {
  const auto value = std::ranges::find(CardValues, words.Value), suit = std::ranges::find(CardSuits, words.Suit);
  if (value == CardValues.end() || suit == CardSuits.end()) return {};
  return {int(value - CardValues.begin()), int(suit - CardSuits.begin())};
}

}  // namespace rules::bingo
