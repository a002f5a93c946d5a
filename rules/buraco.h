#pragma once
#include <optional>
#include <string>

#include "rules/cards.h"
#include "rules/offer.h"

// Buraco with two decks of 52 and four jokers. Ranks are 2 to 14; the ace, 14, also goes before the two. Suits are
// hearts, clubs, diamonds and spades, from 1; the red joker has suit 0, the black one 5. Jokers and twos are wild.
namespace rules::buraco {

constexpr int HandSize = 11, DeadHands = 2;
constexpr int Ace = 14, Joker = 15;
constexpr int BasketSize = 7;
constexpr int ForGoingOut = 100, ForNoDeadHand = -100;

enum class Mode { Open = 1, OpenDirty = 3, Closed = 4, Ntcr = 5, DirtyClosed = 6 };
const Offer& Offered();
Mode ModeOf(const Choice& choice);
const char* NameOf(Mode mode);
int SeatsOf(const Choice& choice);
int PointsOf(const Choice& choice);  // that win the match; 0 in an express match

bool IsClosed(Mode mode);  // the pile may be taken only if its top card fits a meld at once
bool HasSets(Mode mode);
bool NeedsCleanBasket(Mode mode);  // to go out

// Places 0 and 1 are partners, and 2 and 3, who play in turns. Two alone are rivals.
int SideOf(int seat, int seats);
std::vector<int> TurnOrder(int seats);

Cards Deck();
inline bool IsWild(const Card& card) { return card.Rank == Joker || card.Rank == 2; }
int Worth(const Card& card);
int Worth(const Cards& cards);

enum class Basket { None, Dirty, Clean, Royal, AceToAce };
struct Meld {
  std::string Id;
  Cards Lies;  // in order, the wild card in its gap
  bool IsRun = true, IsDirty = false;

  Basket Is() const;
  int ForBasket() const;
  int Points() const { return Worth(Lies) + ForBasket(); }
  bool operator==(const Meld&) const = default;
};
// What these cards make, if they make a meld: three or more, at most one of them wild.
std::optional<Meld> MeldOf(const Cards& cards, bool hasSets);

// What a side has before it, and what it may do with that.
struct Board {
  std::vector<Meld> Melds;
  bool MayTakeDeadHand = true;  // with an empty hand; afterwards that ends the round
  Mode Plays = Mode::Open;

  bool MayGoOut() const;
  bool MayThrow(size_t held) const { return held > 1 || MayTakeDeadHand || MayGoOut(); }
  // What comes of cards from a hand of `held`, laid onto a meld or, with -1, as a new one.
  std::optional<Meld> Lay(const Cards& cards, int onto, size_t held) const;

 private:
  bool LetsGoOut(const Meld& meld) const;
};

struct Laying {
  Cards Takes;
  int Onto = -1;
  Meld Makes;
};
// What can be laid from a hand, new melds first. Not each part of a longer one, but all that is worth pointing out.
std::vector<Laying> LayingsOf(const Cards& hand, const Board& board);
// Whether a card from the pile would fit at once.
bool Fits(const Card& top, Cards hand, Board board);

// Cards as messages have them: a rank and one of six words, nothing for a card face down.
extern const char* const SuitNames[6];
template <class Message>
Card Read(const Message& message) {
  for (int suit = 0; suit < 6; ++suit)
    if (message.suit() == SuitNames[suit]) return {suit == 0 || suit == 5 ? Joker : int(message.rank()), suit};
  return {};
}
template <class List>
Cards ReadAll(const List& list) {
  Cards cards;
  for (const auto& message : list) cards.push_back(Read(message));
  return cards;
}
template <class Message>
void Write(const Card& card, Message* message) {
  if (!card) return;
  message->set_rank(card.Rank == Joker ? 0 : uint32_t(card.Rank));
  message->set_suit(SuitNames[card.Suit]);
}
template <class List>
void WriteAll(const Cards& cards, List* list) {
  for (const auto& card : cards) Write(card, list->Add());
}

}  // namespace rules::buraco
