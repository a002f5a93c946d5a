/*
 * Judges a hand of five, advises which cards to hold, and deals and exchanges cards. Look sums up
 * the marked cards as a Group, whose bit mask of ranks tells which straights they fit. PlayOf uses
 * it for the whole hand, and Some tries it on the smaller sets that Hints asks about. Marks go by
 * position, so a hand must keep its order between hints and exchange.
 */
#include "rules/drawpoker.h"

#include <algorithm>
#include <array>
#include <bit>

namespace rules::drawpoker {
namespace {

constexpr int Ace = 14, King = 13;
constexpr uint32_t Royal = 0x1F << 10;  // ten to ace, a bit for each rank

// Some cards of a hand, looked at together.
struct Group {
  uint32_t Ranks = 0;  // the ace twice: below the two, and above the king
  // Jokers are among the Cards too.
  int Cards = 0, Jokers = 0;
  bool IsSuited = true, HasPair = false;

  // The straights that all of them fit into.
  int Straights() const {
    int fits = 0;
    // Two cards of one rank can't be in the same straight.
    if (!HasPair)
      for (int low = 1; low <= 10; ++low) fits += Fits(low);
    return fits;
  }

 private:
  bool Fits(int low) const {
    const uint32_t inside = Ranks & (0x1Fu << low);
    // Each card but the joker must have its bit among these five ranks; the joker fills any gap.
    // No window holds both bits of an ace, so it counts once. With the joker, 9, 8, 6 and 5 fit
    // only from low = 5: four bits, and 5 - 1 = 4.
    return std::popcount(inside) == Cards - Jokers;
  }
};

Group Look(std::span<const Card> hand, Marks at) {
  Group group;
  int suit = 0;
  for (size_t i = 0; i < hand.size(); ++i) {
    if (!at[i]) continue;
    ++group.Cards;
    if (hand[i] == Joker) {
      ++group.Jokers;
      continue;
    }
    const uint32_t rank = 1u << hand[i].Rank;
    group.HasPair |= (group.Ranks & rank) != 0;
    group.Ranks |= rank | (hand[i].Rank == Ace ? 1u << 1 : 0);
    // The suit is 0 until the first card that isn't a joker, so that one always agrees.
    group.IsSuited &= suit == 0 || hand[i].Suit == suit;
    suit = hand[i].Suit;
  }
  return group;
}

Marks Those(std::span<const Card> hand, auto condition) {
  Marks marks;
  for (size_t i = 0; i < hand.size(); ++i) marks[i] = hand[i] == Joker || condition(hand[i]);
  return marks;
}

// So many cards that please, or none; those that more straights go with first.
Marks Some(std::span<const Card> hand, size_t many, auto pleases) {
  Marks best;
  // Below zero, so that cards that fit no straight can still be chosen, such as four of a suit.
  int straights = -1;
  for (unsigned long bits = 1; bits < 32; ++bits) {
    const Marks marks(bits);
    if (marks.count() != many) continue;
    const Group group = Look(hand, marks);
    if (!pleases(group) || group.Straights() <= straights) continue;
    best = marks;
    straights = group.Straights();
  }
  return best;
}

}  // namespace

Play PlayOf(std::span<const Card> hand) {
  const Marks all(0x1F);
  const Group group = Look(hand, all);
  const bool isStraight = group.Straights() > 0;
  if (group.IsSuited && isStraight) {
    // The low bit of the ace is left out, or no royal flush would pass.
    const bool isRoyal = (group.Ranks & ~2u & ~Royal) == 0;
    return {!isRoyal ? Prize::StraightFlush : group.Jokers ? Prize::JokerRoyal : Prize::RoyalFlush, all};
  }
  // The rank that there are most of, and the second one; the joker joins the first.
  std::array<int, Ace + 1> counts{};
  for (const Card& card : hand)
    if (card != Joker) ++counts[size_t(card.Rank)];
  // Only a higher count replaces the ace, so of equal ranks the highest is first. With the joker,
  // that makes a pair of kings out of a lone king.
  int first = Ace, second = 0;
  for (int rank = King; rank > 1; --rank)
    if (counts[size_t(rank)] > counts[size_t(first)]) first = rank;
  for (int rank = Ace; rank > 1; --rank)
    if (rank != first && counts[size_t(rank)] > counts[size_t(second)]) second = rank;
  // Two pairs and the joker give 3 and 2, a full house.
  const int most = counts[size_t(first)] + group.Jokers, others = counts[size_t(second)];
  const auto ofFirst = Those(hand, [&](const Card& card) { return card.Rank == first; });
  if (most == 5) return {Prize::Five, all};
  if (most == 4) return {Prize::Four, ofFirst};
  if (most == 3 && others == 2) return {Prize::FullHouse, all};
  // Flush and straight come before the pairs, as a joker beside an ace or king would otherwise
  // pass for a pair.
  if (group.IsSuited) return {Prize::Flush, all};
  if (isStraight) return {Prize::Straight, all};
  if (most == 3) return {Prize::Three, ofFirst};
  if (most == 2 && others == 2)
    return {Prize::TwoPairs, Those(hand, [&](const Card& card) { return counts[size_t(card.Rank)] == 2; })};
  if (most == 2 && first >= King) return {Prize::Pair, ofFirst};
  return {};
}

Marks Hints(std::span<const Card> hand) {
  const Play play = PlayOf(hand);
  if (play.Is >= Prize::Three) return play.Counts;
  const auto towardsStraightFlush = [](const Group& group) { return group.IsSuited && group.Straights() > 0; };
  if (const auto four = Some(hand, 4, towardsStraightFlush); four.any()) return four;
  // Only a pair of kings or aces, or two pairs, can get here.
  if (play.Is != Prize::None) return play.Counts;
  if (const auto suited = Some(hand, 4, [](const Group& group) { return group.IsSuited; }); suited.any()) return suited;
  if (const auto pair = Some(hand, 2, [](const Group& group) { return group.HasPair; }); pair.any()) return pair;
  // More than one straight means that two ranks or more can complete it: 5 6 7 8 fits from 4 and
  // from 5, but 5 6 7 9 only from 5.
  if (const auto open = Some(hand, 4, [](const Group& group) { return group.Straights() > 1; }); open.any())
    return open;
  if (const auto three = Some(hand, 3, towardsStraightFlush); three.any()) return three;
  return Those(hand, [](const Card& card) { return card.Rank >= King; });
}

namespace {
Cards Deck() {
  Cards deck = DeckOf(Ranks(2, Ace));
  deck.push_back(Joker);
  return deck;
}
Card Draw(Cards& deck, Chance& chance) {
  // The order of the deck doesn't matter, since each draw picks its place by chance; the last card
  // fills the gap.
  std::swap(deck[size_t(chance.Below(int(deck.size())))], deck.back());
  const Card card = deck.back();
  deck.pop_back();
  return card;
}
}  // namespace

Cards Deal(Chance& chance) {
  Cards deck = Deck(), hand(5);
  for (Card& card : hand) card = Draw(deck, chance);
  return hand;
}

Cards Exchange(const Cards& dealt, Marks held, Chance& chance) {
  Cards deck = Deck(), hand = dealt;
  // All dealt cards go, so one that was given away can't come back.
  TakeOut(deck, dealt);
  for (size_t i = 0; i < hand.size(); ++i)
    if (!held[i]) hand[i] = Draw(deck, chance);
  return hand;
}

}  // namespace rules::drawpoker
