#include "bingo/match/sight.h"

#include <algorithm>

namespace bingo {

using rules::bingo::Calls;

void Sight::Begin(const Match& match, bool isUnderWay) {
  *this = {};
  m_cards = match.Cards;
  Follow(match);
  if (!isUnderWay) return;
  CatchUp();
  m_passed = m_won.size();
}

void Sight::Follow(const Match& match) {
  m_balls = match.Balls;
  m_won = match.Won;
}

int Sight::Mark() {
  const int ball = m_balls[m_seen++];
  return m_isByHand ? 0 : ball;
}

void Sight::CatchUp() { m_seen = m_balls.size(); }

const Match::Win* Sight::NextWin() const { return HasBall() || m_passed >= m_won.size() ? nullptr : &m_won[m_passed]; }

void Sight::MarkByHand(bool isByHand) {
  if (isByHand && !m_isByHand) m_touched = {m_balls.begin(), m_balls.begin() + long(m_seen)};
  m_isByHand = isByHand;
}

bool Sight::Touch(int number) {
  const auto seen = m_balls.begin() + long(m_seen);
  return m_isByHand && std::find(m_balls.begin(), seen, number) != seen && m_touched.insert(number).second;
}

rules::bingo::Goal Sight::Goal() const {
  std::vector<std::string> prizes;
  for (size_t i = 0; i < std::min(m_passed, m_won.size()); ++i) prizes.push_back(m_won[i].prize);
  return rules::bingo::After(prizes);
}

std::vector<SeenCard> Sight::Look() const {
  using rules::bingo::Goal;
  std::vector<int> marked(m_balls.begin(), m_balls.begin() + long(m_seen));
  const int newest = marked.empty() ? 0 : marked.back();
  if (m_isByHand) std::erase_if(marked, [this](int number) { return !m_touched.contains(number); });
  const Calls calls(marked), called(m_balls);
  const int count = int(marked.size());
  const Goal goal = this->Goal() == Goal::None ? Goal::Bingo : this->Goal();

  std::vector<SeenCard> cards;
  for (const auto& card : m_cards) {
    SeenCard seen{.Number = int(cards.size()) + 1, .Missing = calls.Missing(card.numbers, goal, count)};
    std::vector<int> lacking[3];
    for (size_t cell = 0; cell < std::min<size_t>(card.numbers.size(), 27); ++cell) {
      const int number = card.numbers[cell];
      if (number <= 0) continue;
      if (number == newest) seen.Hit = int(cell);
      if (calls.Of(number) <= count) {
        seen.Marks |= 1u << cell;
        continue;
      }
      lacking[cell / 9].push_back(number);
      if (called.Of(number) <= int(m_seen)) seen.Waiting |= 1u << cell;
    }
    if (seen.Missing == 1)
      for (int row = 0; row < 3; ++row)
        if (lacking[row].size() == 1) {
          seen.Wanted = lacking[row].front();
          if (goal != Goal::Bingo) seen.Row = row;
          break;
        }
    cards.push_back(seen);
  }

  // By hand the cards stay where they are: a finger is on its way to one of them.
  std::vector<SeenCard*> order;
  for (auto& card : cards) order.push_back(&card);
  if (!m_isByHand) std::ranges::stable_sort(order, {}, [](const SeenCard* card) { return card->Missing; });
  for (size_t place = 0; place < order.size(); ++place) order[place]->Place = int(place);
  return cards;
}

}  // namespace bingo
