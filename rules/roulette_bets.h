/*
 * Translates between the index of a spot and a message that describes the same place, in both
 * directions. BetOn reads the kind and the sorted numbers of the spot and fills in the matching
 * part of the message. SpotOf checks what the message holds before it looks for the spot, because
 * its numbers may be anything. The type only needs accessors in the style of protocol buffers.
 */
#pragma once
#include "rules/roulette.h"

// How the portal's messages tell a place for chips. This room knows no messages, so the caller brings their type.
namespace rules::roulette {

// Relies on the numbers being sorted: for the large places the first one is enough to tell which
// it is. An index outside the list throws.
template <class Bet>
Bet BetOn(int spot) {
  const auto& [kind, numbers] = Spots().at(size_t(spot));
  const auto at = [&numbers](size_t i) { return uint32_t(numbers[i]); };
  // Messages count streets from 1 to 12 and do not name their first number: 1 gives 1, 4 gives 2
  // and 34 gives 12.
  const auto street = [](uint32_t first) { return (first + 2) / 3; };
  Bet bet;
  switch (kind) {
    case Kind::Straight:
      bet.mutable_straight_up()->set_number(at(0));
      break;
    case Kind::Split:
      bet.mutable_split()->set_number_a(at(0));
      bet.mutable_split()->set_number_b(at(1));
      break;
    case Kind::Street:
      bet.mutable_street()->set_starting_at(street(at(0)));
      break;
    case Kind::Corner:
      bet.mutable_corner()->set_number_a(at(0));
      bet.mutable_corner()->set_number_b(at(1));
      bet.mutable_corner()->set_number_c(at(2));
      bet.mutable_corner()->set_number_d(at(3));
      break;
    case Kind::Line:
      bet.mutable_line_bet()->mutable_street_a()->set_starting_at(street(at(0)));
      // A line has six numbers, so the fourth begins its second street.
      bet.mutable_line_bet()->mutable_street_b()->set_starting_at(street(at(3)));
      break;
    case Kind::Column:
      // The columns begin with 1, 2 and 3, which are also their indices.
      bet.mutable_column()->set_index(at(0));
      break;
    case Kind::Dozen:
      // The dozens begin with 1, 13 and 25, which gives 1, 2 and 3.
      bet.mutable_dozen()->set_index((at(0) + 11) / 12);
      break;
    case Kind::Half:
      bet.mutable_low_high()->set_high(at(0) == 19);
      break;
    case Kind::Color:
      // The lowest red number is 1, the lowest black one 2.
      bet.mutable_red_or_black()->set_black(at(0) == 2);
      break;
    case Kind::Parity:
      bet.mutable_even_or_odd()->set_even(at(0) == 2);
      break;
  }
  return bet;
}

// -1 if it tells no such place.
template <class Bet>
int SpotOf(const Bet& bet) {
  const auto inRange = [](uint32_t index, uint32_t last) { return index >= 1 && index <= last; };
  const auto on = [](auto... numbers) {
    // Compared before the conversion to int, while they are still unsigned, so that a huge number
    // cannot turn negative on the way. Zero passes, as it may be bet on alone or in a split.
    return ((numbers < uint32_t(Pockets)) && ...) ? SpotOn({int(numbers)...}) : -1;
  };
  const auto fromStreet = [](uint32_t street, int streets) {
    std::vector<int> numbers;
    // Street 2 begins at 3 * 2 - 2 = 4. Two streets give the six numbers of a line.
    for (int i = 0; i < 3 * streets; ++i) numbers.push_back(int(3 * street) - 2 + i);
    return SpotOn(numbers);
  };
  const auto having = [](Kind kind, uint32_t number) {  // of the large ones, the first that covers it
    for (size_t spot = 0; spot < Spots().size(); ++spot)
      if (Spots()[spot].Is == kind && Spots()[spot].Covers(int(number))) return int(spot);
    return -1;
  };
  if (bet.has_straight_up()) return on(bet.straight_up().number());
  if (bet.has_split()) return on(bet.split().number_a(), bet.split().number_b());
  if (bet.has_street()) return inRange(bet.street().starting_at(), 12) ? fromStreet(bet.street().starting_at(), 1) : -1;
  if (bet.has_corner())
    return on(bet.corner().number_a(), bet.corner().number_b(), bet.corner().number_c(), bet.corner().number_d());
  if (bet.has_line_bet()) {
    const uint32_t one = bet.line_bet().street_a().starting_at(), other = bet.line_bet().street_b().starting_at();
    // The two streets may come in either order but must lie side by side. The lower one is at most
    // 11, since nothing follows the twelfth.
    const uint32_t first = std::min(one, other);
    return inRange(first, 11) && std::max(one, other) == first + 1 ? fromStreet(first, 2) : -1;
  }
  // The index is itself a number of that column, so it can be looked up as one.
  if (bet.has_column()) return inRange(bet.column().index(), 3) ? having(Kind::Column, bet.column().index()) : -1;
  // Twelve times the index is the last number of the dozen: 12, 24 or 36.
  if (bet.has_dozen()) return inRange(bet.dozen().index(), 3) ? having(Kind::Dozen, 12 * bet.dozen().index()) : -1;
  // These last three are told by a flag, which needs no check of its range; one number from the
  // wanted side finds the spot.
  if (bet.has_low_high()) return having(Kind::Half, bet.low_high().high() ? 19 : 1);
  if (bet.has_red_or_black()) return having(Kind::Color, bet.red_or_black().black() ? 2 : 1);
  if (bet.has_even_or_odd()) return having(Kind::Parity, bet.even_or_odd().even() ? 2 : 1);
  return -1;
}

}  // namespace rules::roulette
