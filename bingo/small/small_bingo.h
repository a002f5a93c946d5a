#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "rules/chance.h"

namespace bingo {

// A bingo of 75 balls that the player plays alone, for play chips. A line pays the more the sooner it comes.
class SmallBingo {
 public:
  static constexpr int Balls = 75, Calls = 34;
  static constexpr std::array<int64_t, 3> Bets = {2'500, 5'000, 10'000};  // for a card
  static constexpr std::array<int, 4> Packs = {1, 4, 8, 16};
  static constexpr std::array<int64_t, 6> Times = {200, 40, 10, 4, 2, 1};

  // Five rows of five. The middle is free.
  struct Card {
    std::array<int, 25> Numbers{};
    int Gift = -1;             // a place that brings one bet more
    std::vector<int> Winning;  // places; a card that has won plays no more
  };
  enum Win { Gift, Line, Square };  // the square is the nine places in the middle

  // The places of all lines: rows, columns, diagonals, then the four corners.
  static const std::vector<std::vector<int>>& Forms();
  static const std::vector<int>& Middle();
  // Which of `Times` counts for the ball with this number, from 1.
  static size_t StepOf(size_t ball);

  void Begin(int cards, rules::Chance& chance);
  // The next ball, and what it brings. Not after the end.
  std::vector<Win> Call();
  bool IsOver() const { return m_called.size() >= size_t(Calls) || m_open == 0; }

  const std::vector<Card>& Cards() const { return m_cards; }
  const std::vector<int>& Called() const { return m_called; }
  bool IsMarked(int number) const;
  // One more number wins.
  bool IsHot(const Card& card) const;

 private:
  std::vector<Card> m_cards;
  std::vector<int> m_balls, m_called;
  int m_open = 0;  // cards that have not won
};

}  // namespace bingo
