#pragma once
#include <optional>
#include <vector>

#include "rules/bingo.h"
#include "rules/bingo_messages.h"

namespace localportal {

// A card in a match, and whose it is.
struct BingoTicket {
  rules::bingo::Player Who;
  int64_t Account = 0;  // 0: of the room's company, whose cards cost nothing and whose prizes stay in the house
  const std::vector<int>* Numbers = nullptr;
};

// A prize and its winners
struct BingoWin {
  rules::bingo::Goal For = rules::bingo::Goal::None;
  int Ball = 0;
  rules::bingo::Prize Prize;
  std::vector<BingoTicket> Tickets;
  int64_t Each() const { return Prize.reward / int64_t(Tickets.size()); }
};

// A match is settled as soon as the balls lie in their order; all that follows only tells it. Of what its cards cost,
// 83 parts of a hundred are paid as prizes, and 2 go into the jackpot. With more in it, cards would win more than they
// cost as soon as its ball comes late enough, and everybody sees that.
struct SettledBingo {
  static constexpr int FirstSuperBall = 50;

  std::vector<rules::bingo::Prize> Prizes;  // as the board shows them
  std::vector<BingoWin> Wins;
  rules::bingo::Jackpot Jackpot, Next;  // that can be won now, and in the next match
};
std::vector<rules::bingo::Prize> PrizesOf(int64_t takings);
SettledBingo Settle(const std::vector<BingoTicket>& tickets, const std::vector<int>& balls, int64_t takings,
                    rules::bingo::Jackpot jackpot, int firstSuperBall = SettledBingo::FirstSuperBall);

// One more ball for a card that lacks one number when the bingo is called. It would win what the bingo has won.
struct ExtraBallTerms {
  int Card = 0, Missing = 0;
  int64_t Price = 0, Reward = 0;
};
std::optional<ExtraBallTerms> OfferExtraBall(const std::vector<rules::bingo::Card>& cards,
                                             const std::vector<int>& balls, int called, int64_t reward);

}  // namespace localportal
