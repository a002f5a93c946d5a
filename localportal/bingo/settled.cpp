#include "localportal/bingo/settled.h"

#include <algorithm>

namespace localportal {

using namespace rules::bingo;

std::vector<Prize> PrizesOf(int64_t takings) {
  std::vector<Prize> prizes;
  for (const auto& [goal, share] : {std::pair(Goal::Line, 8), {Goal::DoubleLine, 20}, {Goal::Bingo, 55}})
    prizes.push_back({.type = NameOf(goal), .reward = takings * share / 100});
  return prizes;
}

SettledBingo Settle(const std::vector<BingoTicket>& tickets, const std::vector<int>& balls, int64_t takings,
                    rules::bingo::Jackpot jackpot, int firstSuperBall) {
  jackpot.Pot += takings * 2 / 100;
  SettledBingo match{
      .Prizes = PrizesOf(takings), .Jackpot = jackpot, .Next = {jackpot.Pot, std::min(jackpot.Ball + 1, 90)}};
  const Calls calls(balls);
  std::vector<int> at(tickets.size());
  int ball = 0;
  for (const Goal goal : {Goal::Line, Goal::DoubleLine, Goal::Bingo}) {
    std::ranges::transform(tickets, at.begin(), [&](const auto& one) { return calls.Completes(*one.Numbers, goal); });
    ball = std::max(ball + 1, *std::ranges::min_element(at));  // one prize a ball
    BingoWin win{goal, ball, match.Prizes[match.Wins.size()], {}};
    for (size_t i = 0; i < tickets.size(); ++i)
      if (at[i] <= ball) win.Tickets.push_back(tickets[i]);
    match.Wins.push_back(std::move(win));
  }
  if (ball <= jackpot.Ball) {
    match.Wins.back().Prize.type = "SUPER_BINGO";
    match.Wins.back().Prize.reward += jackpot.Pot;
    match.Next = {0, firstSuperBall};
  }
  return match;
}

std::optional<ExtraBallTerms> OfferExtraBall(const std::vector<Card>& cards, const std::vector<int>& balls, int called,
                                             int64_t reward) {
  const Calls calls(balls);
  for (const auto& card : cards) {
    if (calls.Missing(card.numbers, Goal::Bingo, called) != 1) continue;
    const auto missing =
        std::ranges::find_if(card.numbers, [&](int number) { return number > 0 && calls.Of(number) > called; });
    // A fair price and a tenth more; for the second and third ball it stays, though their chance is better.
    const int64_t left = 90 - called, price = (reward * 11 + left * 5) / (left * 10);
    return ExtraBallTerms{card.id, *missing, std::max<int64_t>(price, 1), reward};
  }
  return std::nullopt;
}

}  // namespace localportal
