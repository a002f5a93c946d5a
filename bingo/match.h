#pragma once
#include <string>
#include <vector>

#include "rules/bingo.h"
#include "rules/bingo_messages.h"

namespace bingo {

// The room and its match as this player knows them. Whoever comes into the room is told the same as those who have been
// there all along: all fields below are equal then.
struct Match {
  using Hears = rules::bingo::Messages<rules::bingo::Joined, rules::bingo::Left,
                                       rules::bingo::AvailableForPurchaseUpdated, rules::bingo::OpponentsUpdated,
                                       rules::bingo::PrizeBoardUpdated, rules::bingo::Started, rules::bingo::Updated,
                                       rules::bingo::NumberCalled, rules::bingo::PrizeCalled, rules::bingo::Ended>;

  struct Win {
    std::string prize;
    std::vector<std::string> names;
    FIELDS(prize, names)
  };

  rules::bingo::Room Room;
  rules::bingo::AvailableForPurchaseUpdated Shop;  // for the next match
  rules::bingo::PrizeBoardUpdated Board;
  std::vector<rules::bingo::Player> People;
  std::vector<rules::bingo::Card> Cards;  // mine, in the running match; none: I watch
  std::vector<int> Balls;                 // in their order
  std::vector<Win> Won;
  FIELDS(Room, Shop, Board, People, Cards, Balls, Won)

  bool IsRunning() const { return !Balls.empty() || !Cards.empty(); }
  rules::bingo::Goal Goal() const;
  double Speed() const { return Room.config.Scheme == "turbo" ? 2 : 1; }

  void Take(const rules::bingo::Joined& joined);
  void Take(const rules::bingo::Left&) { *this = {}; }
  void Take(const rules::bingo::AvailableForPurchaseUpdated& shop) { Shop = shop; }
  void Take(const rules::bingo::OpponentsUpdated& people) { People = people.opponents; }
  void Take(const rules::bingo::PrizeBoardUpdated& board) {
    Board = board;
    Board.playing = false;  // Cards tell it, and the server does not take it back
  }
  void Take(const rules::bingo::Started& match);
  void Take(const rules::bingo::Updated& match);
  void Take(const rules::bingo::NumberCalled& ball);
  void Take(const rules::bingo::PrizeCalled& prize);
  void Take(const rules::bingo::Ended&);
};

}  // namespace bingo
