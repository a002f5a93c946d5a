#pragma once
#include <array>
#include <bitset>
#include <cstdint>
#include <span>

#include "rules/cards.h"
#include "rules/chance.h"

// Draw poker against the house: five cards are dealt, some are held, the others exchanged once. One joker stands for
// any card. Ranks are 2 to 14, the ace, which also goes below the two; suits are 1 to 4.
namespace rules::drawpoker {

constexpr Card Joker{1, 0};

// What can be staked on a hand.
constexpr std::array<int64_t, 14> Bets = {10,    25,     100,    250,     500,     1'000,   2'500,
                                          5'000, 10'000, 50'000, 100'000, 250'000, 500'000, 1'000'000};

// A higher one is worth at least as much.
enum class Prize {
  None,
  Pair,  // of kings or aces
  TwoPairs,
  Three,
  Straight,
  Flush,
  FullHouse,
  Four,
  StraightFlush,
  JokerRoyal,  // a royal flush with the joker in it
  Five,
  RoyalFlush,
};
// For a stake of one.
constexpr int64_t Pays(Prize prize) {
  constexpr int64_t times[] = {0, 1, 1, 2, 3, 5, 7, 15, 50, 100, 200, 500};
  return times[size_t(prize)];
}

using Marks = std::bitset<5>;  // of the cards of a hand

struct Play {
  Prize Is = Prize::None;
  Marks Counts;  // the cards that make it
};
// Of five cards.
Play PlayOf(std::span<const Card> hand);

// Which cards to hold: what a good player would, by rules that can be told.
Marks Hints(std::span<const Card> hand);

// Five cards, dealt from a full deck.
Cards Deal(Chance& chance);
// The same hand, the cards that aren't held exchanged for others. Each hand of a round has a deck of its own, without
// the cards that were dealt.
Cards Exchange(const Cards& dealt, Marks held, Chance& chance);

}  // namespace rules::drawpoker
