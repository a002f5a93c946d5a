#pragma once
#include "rules/cards.h"
#include "rules/offer.h"

// Chinchón with the Spanish deck of forty: ranks 1 to 7 and 10 to 12, where the jack follows the seven. Other portals
// may deal from a full one. The ace of golds is wild. Suits are clubs, golds, cups and swords, from 1.
namespace rules::chinchon {

constexpr int HandSize = 7;
constexpr Card Wild{1, 2};
constexpr int MostToClose = 5;  // what the one card may cost that is left over

enum class Mode { Classic = 1, Arcade = 2, Express = 3 };
const Offer& Offered();
Mode ModeOf(const Choice& choice);
int SeatsOf(const Choice& choice);
int PointsOf(const Choice& choice);  // that knock a player out; 0 where rounds are counted

Cards Deck();
enum class Pack { Forty, Full };  // with eights and nines
// Three or four of a rank, or three and more of a suit in a row.
bool IsMeld(const Cards& cards, Pack pack = Pack::Forty);
bool Fits(const Card& card, Cards meld, Pack pack = Pack::Forty);  // onto one that lies
bool IsChinchon(const Cards& hand, Pack pack = Pack::Forty);
// As it lies on the table: by suit or by rank, the wild card where it stands for another.
Cards Laid(Cards meld, Pack pack = Pack::Forty);

// The melds that leave the cheapest cards in the hand. It tries them all. Where two splits are as good, runs go first,
// or sets.
enum class First { Runs, Sets };
std::vector<Cards> BestSplit(const Cards& hand, First first = First::Runs, Pack pack = Pack::Forty);
Cards Loose(const Cards& hand, Pack pack = Pack::Forty);
// My hand as I hold it: its melds, then the rest, by suit or by rank. What belongs nowhere stands last.
struct Arranged {
  std::vector<Cards> Melds;
  Cards Rest;
};
Arranged Arrange(Cards hand, bool isBySuit, Pack pack = Pack::Forty);

bool MayCloseWith(const Card& card, Cards hand, Pack pack = Pack::Forty);
// The card to close with that leaves the least; none if it is too early.
Card BestToClose(const Cards& hand, Pack pack = Pack::Forty);

int Worth(const Card& card);
int Worth(const Cards& cards);

}  // namespace rules::chinchon
