#include "bingo/small/small_bingo.h"

#include <algorithm>
#include <numeric>

namespace bingo {

const std::vector<std::vector<int>>& SmallBingo::Forms() {
  static const std::vector<std::vector<int>> forms = [] {
    std::vector<std::vector<int>> all;
    for (int row = 0; row < 5; ++row) all.push_back({5 * row, 5 * row + 1, 5 * row + 2, 5 * row + 3, 5 * row + 4});
    for (int column = 0; column < 5; ++column)
      all.push_back({column, column + 5, column + 10, column + 15, column + 20});
    all.push_back({0, 6, 12, 18, 24});
    all.push_back({4, 8, 12, 16, 20});
    all.push_back({0, 4, 20, 24});
    return all;
  }();
  return forms;
}

const std::vector<int>& SmallBingo::Middle() {
  static const std::vector<int> places = {6, 7, 8, 11, 12, 13, 16, 17, 18};
  return places;
}

size_t SmallBingo::StepOf(size_t ball) { return ball < 10 ? 0 : std::min<size_t>(5, (ball - 5) / 5); }

void SmallBingo::Begin(int cards, rules::Chance& chance) {
  m_called.clear();
  m_balls.resize(Balls);
  std::iota(m_balls.begin(), m_balls.end(), 1);
  m_cards.assign(size_t(cards), {});
  for (auto& card : m_cards) {
    chance.Shuffle(m_balls);
    for (size_t place = 0, next = 0; place < card.Numbers.size(); ++place)
      if (place != 12) card.Numbers[place] = m_balls[next++];
    // Every second card has a gift.
    if (const int place = chance.Below(48); place < 24) card.Gift = place < 12 ? place : place + 1;
  }
  chance.Shuffle(m_balls);
  m_open = cards;
}

bool SmallBingo::IsMarked(int number) const { return number == 0 || std::ranges::count(m_called, number) > 0; }

bool SmallBingo::IsHot(const Card& card) const {
  const auto lacksOne = [&](const std::vector<int>& places) {
    return std::ranges::count_if(places, [&](int one) { return !IsMarked(card.Numbers[size_t(one)]); }) == 1;
  };
  return card.Winning.empty() && (lacksOne(Middle()) || std::ranges::any_of(Forms(), lacksOne));
}

std::vector<SmallBingo::Win> SmallBingo::Call() {
  const int ball = m_balls[m_called.size()];
  m_called.push_back(ball);
  std::vector<Win> wins;
  for (auto& card : m_cards) {
    const auto found = std::ranges::find(card.Numbers, ball);
    if (!card.Winning.empty() || found == card.Numbers.end()) continue;
    const int place = int(found - card.Numbers.begin());
    const auto isFull = [&](const std::vector<int>& places) {
      return std::ranges::count(places, place) > 0 &&
             std::ranges::all_of(places, [&](int one) { return IsMarked(card.Numbers[size_t(one)]); });
    };
    if (isFull(Middle())) {
      card.Winning = Middle();
      wins.push_back(Square);
    } else if (const auto form = std::ranges::find_if(Forms(), isFull); form != Forms().end()) {
      card.Winning = *form;
      wins.push_back(Line);
    } else if (place == card.Gift) {
      wins.push_back(Gift);
    }
    if (!card.Winning.empty()) --m_open;
  }
  return wins;
}

}  // namespace bingo
