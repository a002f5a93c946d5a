#pragma once
#include "rules/offer.h"
#include "rules/tricks.h"

// Tute with the Spanish deck: ranks 1 to 7, jack 10, horse 11 and king 12; suits are clubs, golds, cups and swords,
// from 1.
namespace rules::tute {

constexpr int Jack = 10, Horse = 11, King = 12;
constexpr int LastTrick = 10;  // points beside those of the cards

enum class Mode { OneVsOne = 1, Three = 2, Four = 3, Pairs = 4 };
const Offer& Offered();
Mode ModeOf(const Choice& choice);
int RoundsOf(const Choice& choice);  // that a side must win
int SeatsOf(Mode mode);
const char* NameOf(Mode mode);  // as it is offered

Cards Deck(Mode mode);  // three play without the twos
int HandSize(Mode mode);
tricks::Ranking With(int trump);
int Worth(const Card& card);
// One against one all are free as long as there is a stock.
Cards Playable(const Cards& hand, const Cards& trick, int trump, bool hasStock);

// Suits of which the hand holds king and horse: they count 20, in trumps 40.
std::vector<int> SongsIn(const Cards& hand);
inline int SongWorth(int suit, int trump) { return suit == trump ? 40 : 20; }
// Four kings or four horses win the round; none if the hand has neither.
Cards TuteIn(const Cards& hand);
// The card that may be changed for the upturned trump: the seven for a better one, the two for a lower one.
Card ChangeFor(const Card& upturned);

}  // namespace rules::tute
