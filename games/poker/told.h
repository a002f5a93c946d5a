#pragma once
#include <QtCore/QVariantList>

#include "poker/state.h"

namespace poker {

using Names = std::function<std::string(const std::string& player)>;

// What is said of a hand: "two pairs (K, 9)". Nothing if there is none.
std::string TextOfHand(int rank, const Cards& cards);
// "Marco wins 1,500 with two pairs (K, 9)", or without the hand if all others have folded.
std::string TextOfWinner(const std::string& name, int64_t chips, int rank, const Cards& cards);
// All who have won, the player first, each with the sum of their pots: "You win 12,350! · Ana wins 12,350". One alone
// is told with the hand.
std::string TextOfWinners(const MatchEndedEvent& ended, const std::string& me, const Names& nameOf);

// The cards of the house by their picture's name: "K-heart".
std::string PictureOf(const rules::Card& card);

// The record of a hand that is over: what lay on the table, who showed what, who won. Each row has a text, and cards
// beside it. A hand that all others have folded leaves only its winner.
QVariantList RecordOf(const State::Result& hand, const Names& nameOf);

}  // namespace poker
