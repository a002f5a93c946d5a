/*
 * Values poker hands, splits the chips of a hand into pots and lists the rooms on offer.
 * StrengthOf keeps ranks as bits in masks, so that counting, straights and flushes become shifts
 * and ands, and packs its result into one number that can be compared directly. Best relies on
 * that number to choose among all fives. PotsOf first sets aside what nobody called and then cuts
 * the rest into layers at the amounts paid by those still in.
 */
#include "rules/poker.h"

#include <algorithm>
#include <array>
#include <bit>
#include <utility>

namespace rules::poker {

Strength StrengthOf(std::span<const Card> cards) {
  std::array<uint32_t, 5> there{};   // bits for the ranks that are there at least so many times
  std::array<uint32_t, 4> suited{};  // and for those of each suit
  for (const auto& card : cards) {
    if (card.Rank < 2 || card.Rank > 14) continue;  // face down
    const uint32_t rank = 1u << card.Rank;
    // Runs downwards, and there[1] is set last, so that one card raises its rank by one step only.
    // Upwards, a single nine would at once count as four of them.
    for (size_t many = 4; many > 1; --many) there[many] |= there[many - 1] & rank;
    there[1] |= rank;
    // Suits 1 to 4 become the indices 1, 2, 3 and 0.
    suited[size_t(card.Suit & 3)] |= rank;
  }
  // The highest rank in a mask, or -1 for an empty one.
  const auto topOf = [](uint32_t ranks) { return int(std::bit_width(ranks)) - 1; };
  const auto straightIn = [topOf](uint32_t ranks) {
    ranks |= ranks >> 13 & 2;  // the ace also goes below the two
    // A bit survives only if the four ranks below it are there too, so the highest one left is the
    // top of the best straight. Ace to five sets bits 1 to 5 and gives 5; without a straight the
    // -1 becomes 0.
    return std::max(0, topOf(ranks & ranks << 1 & ranks << 2 & ranks << 3 & ranks << 4));
  };
  const auto five = std::ranges::find_if(suited, [](uint32_t ranks) { return std::popcount(ranks) >= 5; });
  const uint32_t flush = five == suited.end() ? 0 : *five;
  // The flush comes first because a higher plain straight must not hide it: with 5 to 9 in hearts
  // and the ten of clubs, 9 counts and not 10.
  const int straightFlush = straightIn(flush), straight = straightFlush ? straightFlush : straightIn(there[1]);

  // The ranks that count, those that there are more of first.
  std::array<int, 5> order{};
  size_t found = 0, most = 0, second = 0;
  for (size_t left = 5; left > 0 && there[1]; ++found) {
    // Takes no more cards than there is room for. Of 9 9 9 4 4 4 14 it takes three nines, then two
    // fours, which makes a full house; of three pairs, the third place left is for one card only.
    size_t many = std::min<size_t>(left, 4);
    while (!there[many]) --many;
    order[found] = topOf(there[many]);
    // A rank that is there three times also stands in the masks for two and one, so it has to go
    // from all of them or it would be found again.
    for (auto& ranks : there) ranks &= ~(1u << order[found]);
    if (found == 0) most = many;
    if (found == 1) second = many;
    left -= many;
  }
  // Tested from the strongest down, so the first that fits is right. The cards may also satisfy
  // weaker ones further on.
  const Rank is = straightFlush              ? (straight == 14 ? Rank::RoyalFlush : Rank::StraightFlush)
                  : most == 4                ? Rank::Four
                  : most == 3 && second == 2 ? Rank::FullHouse
                  : flush                    ? Rank::Flush
                  : straight                 ? Rank::Straight
                  : most == 3                ? Rank::Three
                  : most == 2 && second == 2 ? Rank::TwoPairs
                  : most == 2                ? Rank::Pair
                  : found                    ? Rank::HighCard
                                             : Rank::None;
  if (is == Rank::None) return {};
  if (straightFlush || is == Rank::Straight) {
    // Replaces the order by count, which a pair beside the straight would have upset. Below a five
    // the ace counts as 1, so this straight loses to one up to six.
    for (int i = 0; i < 5; ++i) order[size_t(i)] = straight - i;
  } else if (is == Rank::Flush) {
    uint32_t ranks = flush;
    // Takes the highest rank and clears its bit, five times over; a flush has at least five bits.
    for (auto& rank : order) ranks ^= 1u << (rank = topOf(ranks));
  }
  // The rank leads, from 1 for a high card to 10 for a royal flush, followed by five digits of
  // base 16. A pair of kings with 9, 5 and 3 gives 0x2D9530, the last digit staying 0 because only
  // four ranks count.
  uint32_t value = uint32_t(Rank::HighCard) - uint32_t(is) + 1;
  for (const int rank : order) value = value * 16 + uint32_t(rank);
  return {is, value};
}

Cards Best(const Cards& cards) {
  if (cards.size() <= 5) return cards;
  std::array<Card, 5> best, tried;
  uint32_t value = 0;
  // Each mask with five bits is one choice of cards, 21 of them for seven. The cards keep their
  // order, and of equal hands the first one found stays.
  for (uint32_t mask = 0; mask < (1u << cards.size()); ++mask) {
    if (__builtin_popcount(mask) != 5) continue;
    size_t count = 0;
    for (size_t i = 0; i < cards.size(); ++i)
      if (mask >> i & 1) tried[count++] = cards[i];
    if (const uint32_t now = StrengthOf(tried).Value; now > value) {
      value = now;
      best = tried;
    }
  }
  return {best.begin(), best.end()};
}

std::vector<Pot> PotsOf(std::vector<int64_t> paid, const std::vector<bool>& areIn) {
  // What the highest bet has more than any other was called by nobody.
  const size_t top = size_t(std::max_element(paid.begin(), paid.end()) - paid.begin());
  int64_t uncalled = 0;
  if (top < paid.size() && areIn[top]) {
    // Emptying the seat for a moment lets the next line find the highest bet among the others.
    // With 50, 100, 250 and 30 the 250 becomes 100, and 150 are uncalled; if two share the highest
    // bet, nothing is.
    const int64_t highest = std::exchange(paid[top], 0);
    paid[top] = *std::max_element(paid.begin(), paid.end());
    uncalled = highest - paid[top];
  }
  std::vector<int64_t> levels;
  for (size_t seat = 0; seat < paid.size(); ++seat)
    if (areIn[seat] && paid[seat] > 0) levels.push_back(paid[seat]);
  std::sort(levels.begin(), levels.end());
  levels.erase(std::unique(levels.begin(), levels.end()), levels.end());
  std::vector<Pot> pots;
  int64_t below = 0;
  for (const int64_t level : levels) {
    Pot pot;
    const bool isLast = level == levels.back();
    for (size_t seat = 0; seat < paid.size(); ++seat) {
      // The last pot has no upper limit, so that it also takes what a folded seat paid above the
      // highest level. For 100 still in and 200 folded, it holds 300.
      const int64_t upTo = isLast ? paid[seat] : std::min(paid[seat], level);
      pot.Amount += std::max<int64_t>(0, upTo - below);
      if (areIn[seat] && paid[seat] >= level) pot.Seats.push_back(int(seat));
    }
    pots.push_back(pot);
    // The next pot counts only what lies above this level. With levels 50 and 100, the bets 50,
    // 100, 100 and 30 give 180 and then 100.
    below = level;
  }
  if (uncalled > 0) pots.push_back({uncalled, {int(top)}});
  return pots;
}

const std::vector<Room>& Rooms() {
  static const std::vector<Room> rooms = {{"POKER_MADRID", "Beginner", 20'000, 1'000, 200, 10},
                                          {"POKER_MONTECARLO", "Normal", 200'000, 20'000, 2'000, 10},
                                          {"POKER_SINGAPORE", "Advanced", 5'000'000, 500'000, 50'000, 8},
                                          {"POKER_VEGAS", "Pro", 100'000'000, 10'000'000, 1'000'000, 7}};
  return rooms;
}
const Room& RoomOf(const Choice& choice) {
  // An unknown name falls through to the first room.
  for (const auto& room : Rooms())
    if (room.Name == choice["mode"]) return room;
  return Rooms().front();
}
const Offer& Offered() {
  static const Offer offer = [] {
    Option mode{"mode", {}};
    for (const auto& room : Rooms()) mode.Names.push_back(room.Name);
    return Offer{{mode}, {}, {}};
  }();
  return offer;
}

}  // namespace rules::poker
