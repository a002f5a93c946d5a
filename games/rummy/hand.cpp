/*
 * Keeps the player's cards in the order of the screen and remembers which are raised. Hold, Sort,
 * Tap and LowerAll change the cards or their marks and then call Arrange, which builds m_shown
 * anew: first the suggested melds, one ribbon each, then the rest in sorted order. The marks
 * themselves live in m_raised and m_together; Raised reads them from m_shown, so it answers in the
 * order seen.
 */
#include "rummy/hand.h"

#include <algorithm>

namespace rummy {

using rules::Cards;

namespace {

constexpr size_t Ribbons = 3;

bool Share(const Cards& one, const Cards& other) {
  return std::ranges::any_of(one, [&](const auto& card) { return std::ranges::count(other, card) > 0; });
}

// Tells a set from a run, also among melds that only the portal knows.
bool AreOfOneRank(const Cards& meld) { return std::ranges::adjacent_find(meld, {}, &rules::Card::Rank) != meld.end(); }

}  // namespace

void Hand::Hold(const Cards& cards, const std::vector<Cards>& melds) {
  // Going from 7 cards to 8 marks the one that was not there; holding the same 8 again keeps the
  // mark, and fewer cards clear it. Filling an empty hand marks none. The comparison needs the old
  // m_cards, so it comes before the assignment.
  if (cards.size() < m_cards.size()) m_drawn = {};
  if (cards.size() == m_cards.size() + 1)
    for (const auto& card : cards)
      if (!m_cards.empty() && std::ranges::count(m_cards, card) == 0) m_drawn = card;
  m_cards = cards;
  m_melds = melds;
  const auto hasGone = [&](const rules::Card& card) { return std::ranges::count(m_cards, card) == 0; };
  std::erase_if(m_raised, hasGone);
  std::erase_if(m_together, hasGone);
  Arrange();
}

Cards Hand::Raised() const {
  Cards raised;
  for (const auto& card : m_shown)
    if (card.IsRaised) raised.push_back(card.Is);
  return raised;
}

void Hand::Sort(bool bySuit) {
  m_isBySuit = bySuit;
  Arrange();
}

void Hand::Tap(const rules::Card& card) {
  const auto touched = std::ranges::find(m_shown, card, &Card::Is);
  if (touched == m_shown.end()) return;
  const auto others = [&](auto change) {
    for (const auto& other : m_shown)
      if (touched->Ribbon >= 0 && other.Ribbon == touched->Ribbon && other.Is != card) change(other.Is);
  };
  if (!m_raised.contains(card)) {
    m_raised.insert(card);
    others([this, card](const rules::Card& other) {
      // Only if the tap raises at least one more card are they remembered as raised together;
      // otherwise the next tap simply lowers this card.
      if (!m_raised.insert(other).second) return;
      m_together.insert(other);
      m_together.insert(card);
    });
  } else if (m_together.erase(card)) {
    others([this](const rules::Card& other) {
      m_raised.erase(other);
      m_together.erase(other);
    });
  } else {
    m_raised.erase(card);
  }
  Arrange();
}

void Hand::Raise(const rules::Card& card) {
  if (!m_raised.contains(card)) Tap(card);
}

void Hand::LowerAll() {
  m_raised.clear();
  m_together.clear();
  Arrange();
}

// The melds to point out: the largest first. Of two that want the same card, runs win in a hand sorted by suit, and
// sets in one sorted by rank.
std::vector<Cards> Hand::Suggested() const {
  auto melds = m_melds;
  // Upward and then reversed: the longest comes first, and of equally long ones the one listed
  // last.
  std::ranges::stable_sort(melds, {}, &Cards::size);
  std::ranges::reverse(melds);
  std::vector<Cards> kept, dropped;
  for (const auto& meld : melds) {
    bool isLost = false;
    std::erase_if(kept, [&](const Cards& other) {
      if (!Share(meld, other)) return false;
      // Sorted by suit, a set of four sevens gives way to the run 5-6-7 of clubs that comes after
      // it; two runs that share a card do not, so the longer stays.
      const bool yields = AreOfOneRank(other) != AreOfOneRank(meld) && AreOfOneRank(other) == m_isBySuit;
      if (yields) dropped.push_back(other);
      isLost |= !yields;
      return yields;
    });
    (isLost ? dropped : kept).push_back(meld);
  }
  // What lost to a meld that has lost itself comes back, before the others.
  std::vector<Cards> shown;
  const auto isFree = [](const Cards& meld, const std::vector<Cards>& others) {
    return std::ranges::none_of(others, [&](const Cards& other) { return Share(meld, other); });
  };
  for (const auto& meld : dropped)
    if (isFree(meld, kept) && isFree(meld, shown)) shown.push_back(meld);
  shown.insert(shown.end(), kept.begin(), kept.end());
  // Ribbons are numbered 0 to 2, and the table has a colour for just these.
  if (shown.size() > Ribbons) shown.resize(Ribbons);
  return shown;
}

void Hand::Arrange() {
  Cards rest = m_cards;
  std::ranges::sort(rest, [this](const rules::Card& one, const rules::Card& other) {
    return m_isBySuit ? std::pair(one.Suit, one.Rank) < std::pair(other.Suit, other.Rank) : one < other;
  });
  m_shown.clear();
  int ribbon = 0;
  for (const auto& meld : Suggested()) {
    for (const auto& card : meld) m_shown.push_back({card, ribbon, m_raised.contains(card)});
    // Cards of a meld leave the rest, or the next loop would show them twice.
    rules::TakeOut(rest, meld);
    ++ribbon;
  }
  for (const auto& card : rest) m_shown.push_back({card, -1, m_raised.contains(card)});
  for (auto& card : m_shown) card.IsNew = card.Is == m_drawn;
}

}  // namespace rummy
