#pragma once
#include "rules/cards.h"

// What trick games have in common, whatever their cards count.
namespace rules::tricks {

// Which card is stronger: trumps beat all others, then comes the suit that was led.
struct Ranking {
  std::vector<int> Plain, Trumps;  // ranks, from the weakest on
  int Trump = 0;                   // the suit; 0 while there is none

  bool IsTrump(const Card& card) const { return card.Suit == Trump; }
  int StrengthOf(const Card& card) const;  // within its suit
  // Whether a card that is played after it takes the trick from `best`.
  bool Beats(const Card& card, const Card& best) const;
  size_t BestOf(const Cards& trick) const;  // its place; the trick must not be empty
};

// All must follow suit, or else trump. The rest differs.
struct Duties {
  bool Rises = false;        // beats the best card in any suit; else only trumps must go higher
  bool TrumpsBelow = false;  // plays a trump even if it cannot beat the one that lies there
};
// What may be played to a trick. `isSpared`: a partner holds it, and nobody need trump.
Cards Playable(const Cards& hand, const Cards& trick, const Ranking& ranking, const Duties& duties,
               bool isSpared = false);

// Seats in the order of play. In pairs partners have neighbouring numbers and sit opposite one another.
std::vector<int> Order(int seats, bool inPairs);
int After(int seat, const std::vector<int>& order);
// Sides count from 0.
inline int SideOf(int seat, bool inPairs) { return inPairs ? seat / 2 : seat; }

// By suit, the strongest first; neighbouring suits differ in colour if `suits` says so.
void Sort(Cards& hand, const Ranking& ranking, const std::vector<int>& suits);

}  // namespace rules::tricks
