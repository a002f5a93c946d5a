#pragma once
#include "rules/cards.h"
#include "rules/offer.h"

// Rummy with one deck of 52. Ranks are 2 to 14; the ace, 14, also goes before the two, but never between king and two.
// Suits are clubs, diamonds, spades and hearts, from 1.
namespace rules::rummy {

constexpr int HandSize = 7, DeckSize = 52;
constexpr int Ace = 14;

const Offer& Offered();
int SeatsOf(const Choice& choice);
int PointsOf(const Choice& choice);  // that knock a player out; 0 in an express match

bool IsSet(const Cards& cards);  // three or four of a rank
bool IsRun(const Cards& cards);  // three or more of a suit in a row
inline bool IsMeld(const Cards& cards) { return IsSet(cards) || IsRun(cards); }
// As it lies on the table: a set by suit, a run by rank, with the ace before a two.
Cards Laid(Cards meld);
// All melds that can be made of these cards.
std::vector<Cards> MeldsIn(const Cards& hand);
// Melds without a common card that leave the fewest points in the hand.
std::vector<Cards> BestSplit(const Cards& hand);

// What a card that is left in the hand costs.
int Worth(const Card& card);
int Worth(const Cards& cards);

}  // namespace rules::rummy
