#include "rules/blackjack.h"

#include <algorithm>
#include <numeric>

namespace rules::blackjack {
namespace {

int Worth(const Card& card) { return std::min(card.Rank, 10); }

}  // namespace

Totals TotalsOf(const std::vector<Card>& cards) {
  int least = 0;
  bool hasAce = false;
  for (const Card& card : cards) {
    least += Worth(card);
    hasAce |= card.Rank == 1;
  }
  return {least, hasAce && least <= 11 ? least + 10 : least};
}

Round::Round(uint64_t seed, std::string_view moves) : m_chance(seed), m_shoe(Decks * 52) {
  std::iota(m_shoe.begin(), m_shoe.end(), uint16_t(0));
  m_mine.resize(1);
  for (int card = 0; card < 2; ++card) {
    m_mine[0].Cards.push_back(Next());
    m_house.push_back(Next());
  }
  m_offersInsurance = m_house[0].Rank == 1;
  if (!m_offersInsurance) LookAtHidden();
  for (const char move : moves) Do(Move(move));
}

// Shuffled as far as it is dealt.
Card Round::Next() {
  std::swap(m_shoe[size_t(m_chance.Below(int(m_shoe.size())))], m_shoe.back());
  const int card = m_shoe.back();
  m_shoe.pop_back();
  return {card % 13 + 1, card / 13 % 4};
}

bool Round::May(Move move) const {
  if (m_isOver) return false;
  if (move == Move::Insure || move == Move::Refuse) return m_offersInsurance;
  if (m_offersInsurance) return false;
  if (move == Move::Hit || move == Move::Stand) return true;
  const auto& cards = m_mine[m_inPlay].Cards;
  if (cards.size() != 2) return false;
  if (move == Move::Split) return m_mine.size() < MostHands && Worth(cards[0]) == Worth(cards[1]);
  return move == Move::Double || (move == Move::Surrender && m_mine.size() == 1);
}

void Round::Do(Move move) {
  if (!May(move)) return;
  Hand& hand = Active();
  switch (move) {
    case Move::Insure:
    case Move::Refuse:
      m_isInsured = move == Move::Insure;
      m_offersInsurance = false;
      return LookAtHidden();
    case Move::Hit:
      hand.Cards.push_back(Next());
      break;
    case Move::Stand:
      hand.IsDone = true;
      break;
    case Move::Double:
      hand.Cards.push_back(Next());
      hand.IsDoubled = hand.IsDone = true;
      break;
    case Move::Split: {
      const bool areAces = hand.Cards[0].Rank == 1;  // they get one card each
      Hand other{.Cards = {hand.Cards[1]}, .IsSplit = true, .IsDone = areAces};
      hand.IsSplit = true;
      hand.IsDone = areAces;
      hand.Cards[1] = Next();
      other.Cards.push_back(Next());
      m_mine.push_back(std::move(other));
      break;
    }
    case Move::Surrender:
      hand.IsDone = true;
      hand.Ends = Result::Surrendered;
      break;
  }
  GoOn();
}

// If it makes a blackjack, or I have one, nothing more is played.
void Round::LookAtHidden() {
  const bool isHouses = TotalsOf(m_house).Best == 21, isMine = m_mine[0].IsBlackjack();
  if (!isHouses && !isMine) return;
  m_mine[0].Ends = isHouses && isMine ? Result::Push : isMine ? Result::Win : Result::Lose;
  m_mine[0].IsDone = m_isOver = true;
}

void Round::GoOn() {
  for (; m_inPlay < m_mine.size(); ++m_inPlay) {
    Hand& hand = Active();
    const int total = TotalsOf(hand.Cards).Best;
    if (total > 21) hand.Ends = Result::Lose;
    if (total < 21 && !hand.IsDone) return;
    hand.IsDone = true;
  }
  m_inPlay = m_mine.size() - 1;
  Settle();
}

void Round::Settle() {
  m_isOver = true;
  if (std::ranges::none_of(m_mine, [](const Hand& hand) { return hand.Ends == Result::Open; })) return;
  while (TotalsOf(m_house).Best < 17) m_house.push_back(Next());
  const int house = TotalsOf(m_house).Best;
  for (Hand& hand : m_mine) {
    if (hand.Ends != Result::Open) continue;
    const int mine = TotalsOf(hand.Cards).Best;
    hand.Ends = house > 21 || mine > house ? Result::Win : mine == house ? Result::Push : Result::Lose;
  }
}

int64_t Round::Staked(int64_t bet) const {
  int64_t staked = m_isInsured ? Insurance(bet) : 0;
  for (const Hand& hand : m_mine) staked += hand.IsDoubled ? 2 * bet : bet;
  return staked;
}

int64_t Round::Pays(size_t index, int64_t bet) const {
  const Hand& hand = m_mine[index];
  const int64_t stake = hand.IsDoubled ? 2 * bet : bet;
  const bool isHousesBlackjack = m_isOver && m_house.size() == 2 && TotalsOf(m_house).Best == 21;
  const int64_t insured = index == 0 && m_isInsured && isHousesBlackjack ? 3 * Insurance(bet) : 0;
  switch (hand.Ends) {
    case Result::Win:
      return insured + stake + (hand.IsBlackjack() ? stake * 3 / 2 : stake);
    case Result::Push:
      return insured + stake;
    case Result::Surrendered:
      return stake / 2;
    default:
      return insured;
  }
}

}  // namespace rules::blackjack
