#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "rules/cards.h"

namespace tables {

// A card as the face of a `Spot`, and back.
inline uint32_t NumberOf(const rules::Card& card) { return uint32_t(card.Suit * 100 + card.Rank); }
inline rules::Card CardOf(uint32_t face) { return {int(face % 100), int(face / 100)}; }

using SuitNames = std::array<const char*, 4>;  // of suits 1 to 4
inline std::string NameIn(const SuitNames& names, int suit) {
  return suit > 0 && suit < 5 ? names[size_t(suit - 1)] : "";
}

// The picture of a card of 52, "J-heart": ranks are 2 to 14, the ace.
inline std::string FrenchPicture(const rules::Card& card, const SuitNames& names) {
  const bool isFigure = card.Rank > 10 && card.Rank < 15;
  const std::string rank = isFigure ? std::string(1, "JQKA"[card.Rank - 11]) : std::to_string(card.Rank);
  return rank + "-" + NameIn(names, card.Suit);
}
// "11-cup"
inline std::string SpanishPicture(const rules::Card& card) {
  return std::to_string(card.Rank) + "-" + NameIn({"baton", "coin", "cup", "sword"}, card.Suit);
}

}  // namespace tables
