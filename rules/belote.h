#pragma once
#include "rules/offer.h"
#include "rules/tricks.h"

// Belote with 32 cards: ranks 7 to 14, jack 11, queen 12, king 13, ace 14; suits are clubs, diamonds, hearts and
// spades, from 1.
namespace rules::belote {

constexpr int FirstDeal = 5, HandSize = 8;
constexpr int Jack = 11, Queen = 12, King = 13, Ace = 14;
constexpr int LastTrick = 10, AllTricks = 100;  // points beside those of the cards

const Offer& Offered();
int SeatsOf(const Choice& choice);  // four play in pairs
int PointsOf(const Choice& choice);
bool HasDeclarations(const Choice& choice);

Cards Deck();
tricks::Ranking With(int trump);
int Worth(const Card& card, int trump);
Cards Playable(const Cards& hand, const Cards& trick, int trump, bool partnerHolds);

// What a hand can declare beside king and queen of trumps.
enum class Kind {
  None,
  FourKings,
  FourQueens,
  FourTens,
  FourNines,
  FourJacks,
  FourAces,
  RunOfFive,
  RunOfFour,
  RunOfThree,
  Belote,
  Rebelote
};
struct Declaration {
  belote::Kind Kind = Kind::None;
  Cards Of;  // the highest first
  bool operator==(const Declaration&) const = default;
};
int Worth(Kind kind);
// Each card counts in one of them.
std::vector<Declaration> DeclarationsIn(const Cards& hand);
bool IsBetter(const Declaration& one, const Declaration& other, int trump);

// What a side has made in a round, and what it may write down.
struct Made {
  int Tricks = 0, Declared = 0, Prize = 0;
  int Points() const { return Tricks + Declared + Prize; }
};
struct Count {
  std::vector<int> Points;  // by side
  int Held = 0;             // the taker's, if they are level: whoever wins the next round gets them
  int Winner = 0;
};
// The taker's side must have more than each other, or the others share its points.
Count CountRound(const std::vector<Made>& sides, int taker);

}  // namespace rules::belote
