#include "blackjack/state.h"

#include <algorithm>

#include "rules/blackjack.h"
#include "tables/pieces/card_faces.h"

namespace blackjack {
namespace {

// Seconds since the answer came, if the dealer has no more than two cards.
constexpr double FirstCardAt = 0.3, TurnAt = 2.25, ResultAt = 3;
constexpr double BetweenCards = 0.26, BeforePeek = 0.5, OfPeek = 0.35, BetweenDealersCards = 0.75,
                 BetweenResults = 0.75, BeforeSum = 0.5, OfBlackjack = 2.1;
constexpr int Highest = 21, Ace = 14;

std::string TextOf(uint32_t primary, uint32_t secondary, uint32_t best) {
  if (primary == secondary || std::max(primary, secondary) >= Highest) return std::to_string(best);
  return std::to_string(primary) + "/" + std::to_string(secondary);
}

using Cards = google::protobuf::RepeatedPtrField<Card>;

// What the portal tells holds for all cards; until they lie there, those that do are counted.
std::string TotalText(const Hand& told, size_t seen) {
  if (seen == size_t(told.cards_size()) || !told.cards_size())
    return TextOf(told.values().primary(), told.values().secondary(), told.values().best());
  std::vector<rules::blackjack::Card> cards;
  for (size_t i = 0; i < seen; ++i) {
    const int rank = int(told.cards(int(i)).rank());
    cards.push_back({rank == Ace ? 1 : rank, 0});
  }
  const auto totals = rules::blackjack::TotalsOf(cards);
  return TextOf(uint32_t(totals.Least), uint32_t(totals.Best), uint32_t(totals.Best));
}

// As pictures count: suits from 1 on, the ace above the king, as some backends have it, too. 0 lies face down.
uint32_t FaceOf(const Card& card) {
  if (!card.visible() || card.suit() > 3 || card.rank() > Ace) return 0;
  return tables::NumberOf({card.rank() == 1 ? Ace : int(card.rank()), int(card.suit()) + 1});
}

}  // namespace

bool State::Take(const GameSnapshot& told) {
  const bool isNew = told.table().match_id() != m_table.match_id();
  if (isNew) *this = {};
  const auto& hands = told.table().player_hands();
  // A split leaves one card where it was played, and gives one to the new hand.
  const bool isSplit = !m_hands.empty() && size_t(hands.size()) > m_hands.size();
  std::vector<Seen> seen;
  for (const auto& hand : hands) {
    const auto before = std::ranges::find(m_hands, hand.id(), &Seen::Id);
    seen.push_back(before == m_hands.end() ? Seen{hand.id(), isSplit ? size_t(1) : 0} : *before);
    if (isSplit && hand.id() == m_table.active_hand_id()) seen.back().Cards = 1;
    seen.back().Cards = std::min(seen.back().Cards, size_t(hand.cards_size()));
  }
  m_hands = std::move(seen);
  m_table = told.table();
  m_dealersCards = std::min(m_dealersCards, size_t(m_table.dealer_hand().cards_size()));
  m_elapsed = 0;
  return isNew;
}

double State::SoonestAt(double seconds, double after) const { return std::max(after, seconds - m_elapsed); }

std::optional<State::Step> State::Next() const {
  const auto& house = m_table.dealer_hand().cards();
  const size_t dealt = std::min(size_t(house.size()), size_t(2));
  // One card for everybody, then another.
  size_t hand = m_hands.size(), fewest = SIZE_MAX;
  for (size_t i = 0; i < m_hands.size(); ++i)
    if (m_hands[i].Cards < size_t(m_table.player_hands(int(i)).cards_size()) && m_hands[i].Cards < fewest)
      fewest = m_hands[i].Cards, hand = i;
  const double card = SoonestAt(FirstCardAt, BetweenCards);
  if (m_dealersCards < dealt && m_dealersCards < fewest) return Step{Is::DealersCard, card};
  if (hand < m_hands.size()) return Step{Is::Card, card, hand};

  if (!m_isTurned && m_dealersCards == 2) {
    if (m_isPeeking) return Step{Is::Peeked, OfPeek};
    if (!m_hasPeeked && house[0].rank() >= 10) return Step{Is::Peek, BeforePeek};
    if (house[1].visible()) return Step{Is::Turn, SoonestAt(TurnAt, BetweenDealersCards)};
  }
  if (m_dealersCards < size_t(house.size())) return Step{Is::DealersCard, BetweenDealersCards};

  const bool isFirst = std::ranges::none_of(m_hands, &Seen::HasResult);
  for (size_t i = 0; i < m_hands.size(); ++i)
    if (m_table.player_hands(int(i)).state().final() && !m_hands[i].HasResult)
      return Step{Is::Result, IsOver() && isFirst ? SoonestAt(ResultAt, BetweenResults) : BetweenResults, i};
  if (IsOver() && !m_hasSum) return Step{Is::Sum, HasBlackjack() ? OfBlackjack : BeforeSum};
  return std::nullopt;
}

void State::See(const Step& step) {
  m_elapsed += step.After;
  switch (step.What) {
    case Is::Card:
      ++m_hands[step.Hand].Cards;
      break;
    case Is::DealersCard:
      ++m_dealersCards;
      break;
    case Is::Peek:
      m_isPeeking = m_hasPeeked = true;
      break;
    case Is::Peeked:
      m_isPeeking = false;
      break;
    case Is::Turn:
      m_isTurned = true;
      break;
    case Is::Result:
      m_hands[step.Hand].HasResult = true;
      break;
    case Is::Sum:
      m_hasSum = true;
      break;
  }
}

bool State::HasBlackjack() const { return std::ranges::any_of(m_table.player_hands(), &Hand::blackjack); }

int64_t State::Pays() const {
  int64_t chips = 0;
  for (const auto& hand : m_table.player_hands()) chips += int64_t(hand.payoff());
  return chips;
}

int64_t State::Staked() const {
  int64_t chips = 0;
  for (const auto& hand : m_table.player_hands()) chips += int64_t(hand.bet() + hand.insurance());
  return chips;
}

std::string State::TotalOf(size_t hand) const {
  return m_hands[hand].Cards ? TotalText(m_table.player_hands(int(hand)), m_hands[hand].Cards) : "";
}

std::string State::DealersTotal() const {
  const auto& hand = m_table.dealer_hand();
  if (!m_dealersCards) return {};
  const bool isHidden = m_dealersCards >= 2 && !m_isTurned;
  return TotalText(hand, isHidden && hand.cards(1).visible() ? 1 : m_dealersCards);
}

std::string State::ResultOf(size_t hand) const {
  const auto& told = m_table.player_hands(int(hand));
  if (!m_hands[hand].HasResult) return {};
  if (told.blackjack()) return "blackjack";
  if (told.state().id() == "lose" && told.payoff() > 0) return "insured";
  return told.state().id() == "lose" && told.values().best() > Highest ? "busted" : told.state().id();
}

bool State::IsInPlay(size_t hand) const { return IsOver() || m_hands[hand].Id == m_table.active_hand_id(); }

std::vector<tables::Spot> State::Spots() const {
  std::vector<tables::Spot> spots;
  for (size_t i = 0; i < m_dealersCards; ++i)
    spots.push_back({.Face = i == 1 && !m_isTurned ? 0 : FaceOf(m_table.dealer_hand().cards(int(i))),
                     .Pile = Dealer,
                     .Index = int(i),
                     .Of = int(m_dealersCards)});
  for (size_t hand = 0; hand < m_hands.size(); ++hand)
    for (size_t i = 0; i < m_hands[hand].Cards; ++i)
      spots.push_back({.Face = FaceOf(m_table.player_hands(int(hand)).cards(int(i))),
                       .Pile = Mine + int(hand),
                       .Index = int(i),
                       .Of = int(m_hands[hand].Cards)});
  return spots;
}

}  // namespace blackjack
