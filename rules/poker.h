#pragma once
#include <cstdint>
#include <span>
#include <string>

#include "rules/cards.h"
#include "rules/offer.h"

// No-limit Texas hold'em. Ranks are 2 to 14, the ace, which also goes below the two; suits are 1 to 4.
namespace rules::poker {

// As the messages number them: a lower one is stronger.
enum class Rank { None, RoyalFlush, StraightFlush, Four, FullHouse, Flush, Straight, Three, TwoPairs, Pair, HighCard };

struct Strength {
  Rank Is = Rank::None;
  uint32_t Value = 0;  // higher beats lower, over all ranks
};
// Of up to seven cards, from which the best five count. Fewer make no straight and no flush.
Strength StrengthOf(std::span<const Card> cards);
// The strongest five of up to seven.
Cards Best(const Cards& cards);

// Chips that the same players can win.
struct Pot {
  int64_t Amount = 0;
  std::vector<int> Seats;  // whoever has paid all of it and has not folded
  bool operator==(const Pot&) const = default;
};
// From what each seat has put in during the hand. Whoever has folded pays, and wins nothing. What nobody has called is
// a last pot, and comes back.
std::vector<Pot> PotsOf(std::vector<int64_t> paid, const std::vector<bool>& areIn);

// A room, by the name of its option "mode".
struct Room {
  std::string Name, Preset;
  int64_t Limit = 0, Access = 0, BigBlind = 0;
  int TurnSeconds = 0;
};
const std::vector<Room>& Rooms();
const Room& RoomOf(const Choice& choice);
const Offer& Offered();
constexpr int Seats = 5;

}  // namespace rules::poker
