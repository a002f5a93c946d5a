#pragma once
#include <optional>
#include <string>
#include <vector>

#include "rules/bingo_messages.h"

namespace bingo {

// A newcomer's first match, which they win: what the server would tell of it.
class TutorialScript {
 public:
  struct Prizes {
    int64_t Line = 2083, DoubleLines = 5147, Bingo = 13265;
  };
  static constexpr int LineBall = 13, DoubleLinesBall = 37, BingoBall = 58;
  static const std::vector<int> Balls;

  // The player, and somebody else in the room who wins the two lines.
  TutorialScript(std::string room, Prizes prizes, rules::bingo::PrizePlayer me, rules::bingo::PrizePlayer rival);

  // Some cards are given; all others cost nothing.
  rules::bingo::CardPurchased Give();
  // None if there is no such pack, or too few cards are left.
  std::optional<rules::bingo::CardPurchased> Buy(const std::string& pack);
  rules::bingo::AvailableForPurchaseUpdated Shop() const;

  rules::bingo::Started Start() const;
  rules::bingo::PrizeBoardUpdated Board() const;
  rules::bingo::NumberCalled Ball(int position) const;
  std::optional<rules::bingo::PrizeCalled> PrizeAt(int position) const;
  // What the player wins in all.
  int64_t Won() const { return m_prizes.Line + m_prizes.Bingo; }

 private:
  int Bought() const;
  rules::bingo::CardPurchased Owned() const;

  const std::string m_room;
  const Prizes m_prizes;
  const rules::bingo::PrizePlayer m_me, m_rival;
  std::vector<rules::bingo::Card> m_cards;
};

}  // namespace bingo
