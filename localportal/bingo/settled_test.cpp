#include "localportal/bingo/settled.h"

#include <gtest/gtest.h>

#include <numeric>

#include "stage/endurance.h"

namespace localportal {
namespace {

using namespace rules::bingo;

struct Odds : testing::Test {
  std::vector<int> NextBalls() {
    std::vector<int> balls(90);
    std::iota(balls.begin(), balls.end(), 1);
    Chance.Shuffle(balls);
    return balls;
  }
  // So many cards as a room usually sells.
  std::vector<BingoTicket> NextTickets() {
    std::vector<BingoTicket> tickets;
    for (int people = 30 + Chance.Below(31); people > 0; --people)
      for (int card = Chance.Below(12); card >= 0; --card)
        tickets.push_back({{}, 1, &Chance.OneOf(Strips)[size_t(card % 6)]});
    return tickets;
  }
  Odds() {
    for (int i = 0; i < 200; ++i) Strips.push_back(Strip(Chance));
  }

  rules::Chance Chance{90};
  std::vector<std::vector<std::vector<int>>> Strips;
};

// ./test --times 10000 Odds
TEST_F(Odds, PrizesAndJackpotGiveBack85OfAHundred) {
  constexpr int64_t Price = 100;
  const int matches = stage::Endurance::Times(1000);
  Jackpot jackpot{0, SettledBingo::FirstSuperBall};
  int64_t paid = 0, cost = 0, paidLate = 0, costLate = 0;
  int supers = 0;
  for (int i = 0; i < matches; ++i) {
    const auto tickets = NextTickets();
    const int64_t takings = int64_t(tickets.size()) * Price;
    const auto match = Settle(tickets, NextBalls(), takings, jackpot);
    int64_t won = 0;
    for (const auto& win : match.Wins) won += win.Each() * int64_t(win.Tickets.size());
    if (jackpot.Ball > 60) {
      paidLate += won;
      costLate += takings;
    }
    paid += won;
    supers += match.Wins.back().Prize.type == "SUPER_BINGO";
    cost += takings;
    jackpot = match.Next;
  }
  EXPECT_NEAR(double(paid) / double(cost), 0.85, 0.01);
  EXPECT_LT(double(paidLate) / double(costLate), 0.99) << "who waits until the jackpot is near";
  EXPECT_NEAR(double(supers) / matches, 1.0 / 9, 0.04);
}

// Whoever buys until the ball comes or three have missed.
TEST_F(Odds, ExtraBallsGiveBack94OfAHundred) {
  constexpr int64_t Reward = 1'000'000;
  double paid = 0, cost = 0;
  int offers = 0;
  const int matches = stage::Endurance::Times(1000);
  for (int i = 0; i < matches; ++i) {
    std::vector<Card> cards;
    for (int strip = 0; strip < 4; ++strip)
      for (const auto& numbers : Chance.OneOf(Strips))
        cards.push_back({.id = int(cards.size()) + 1, .numbers = numbers});
    auto tickets = NextTickets();
    for (const auto& card : cards) tickets.push_back({{}, 2, &card.numbers});
    const auto balls = NextBalls();
    const int called = Settle(tickets, balls, 1, {}).Wins.back().Ball;
    const auto terms = OfferExtraBall(cards, balls, called, Reward);
    if (!terms) continue;
    ++offers;
    const double left = 90 - called;
    paid += 3 / left * double(terms->Reward);
    cost += double(terms->Price) * (1 + (left - 1) / left + (left - 2) / left);
  }
  EXPECT_NEAR(paid / cost, 0.94, 0.01);
  EXPECT_NEAR(double(offers) / matches, 0.4, 0.07);
}

}  // namespace
}  // namespace localportal
