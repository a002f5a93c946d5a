#include "bingo/match.h"

#include <algorithm>

namespace bingo {

rules::bingo::Goal Match::Goal() const {
  std::vector<std::string> prizes;
  for (const auto& win : Won) prizes.push_back(win.prize);
  return rules::bingo::After(prizes);
}

void Match::Take(const rules::bingo::Joined& joined) {
  *this = {};
  Room = joined.room;
}

void Match::Take(const rules::bingo::Started& match) {
  Take(rules::bingo::Ended{});
  Cards = match.cards;
}

void Match::Take(const rules::bingo::Updated& match) {
  Take(rules::bingo::Ended{});
  Cards = match.cards;
  Balls = match.calledNumbers;
  for (const auto& winner : match.currentWinners) {
    auto win = std::ranges::find(Won, winner.prize.type, &Win::prize);
    if (win == Won.end()) win = Won.insert(win, {winner.prize.type, {}});
    win->names.push_back(winner.name);
  }
}

void Match::Take(const rules::bingo::NumberCalled& ball) {
  if (ball.position == int(Balls.size()) + 1) Balls.push_back(ball.number);
}

void Match::Take(const rules::bingo::PrizeCalled& prize) {
  Won.push_back({prize.prize.type, {}});
  for (const auto& winner : prize.winners) Won.back().names.push_back(winner.name);
}

void Match::Take(const rules::bingo::Ended&) {
  Cards.clear();
  Balls.clear();
  Won.clear();
}

}  // namespace bingo
