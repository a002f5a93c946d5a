#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/routine.h"
#include "localportal/bingo/bank.h"
#include "rules/bingo.h"
#include "rules/bingo_messages.h"

namespace localportal {

class BingoHall;

// A room that plays one match after the other, whoever is there. Cards for the next match are sold all the time.
class BingoRoom : public engine::Owner {
 public:
  struct Kind {
    std::string Id, Name, Scheme;
    int64_t Price;
  };

  BingoRoom(Portal& portal, BingoHall& hall, Kind kind);
  ~BingoRoom() { EndLife(); }

  const Kind& Is() const { return m_kind; }
  int Played() const { return m_played; }
  bool IsPlaying() const { return !m_wins.empty(); }
  const std::set<int64_t>& Present() const { return m_present; }
  bool HasCardsOf(int64_t player) const;  // in the running match or for the next

  void Come(int64_t player);
  void Go(int64_t player);
  void Buy(int64_t player, const std::string& pack);
  // What somebody is told who comes now. Those who are here already must know the same.
  std::vector<std::string> Welcome(int64_t player);

 private:
  struct Ticket {
    rules::bingo::Player Who;
    int64_t Account;  // 0: of the room's company, whose cards cost nothing and whose prizes stay in the house
    const std::vector<int>* Numbers;
  };
  // A prize and its winners are settled as soon as the balls lie in their order.
  struct Win {
    rules::bingo::Goal For;
    int Ball;
    std::vector<Ticket> Tickets;
  };

  engine::Routine Live();
  void Invite();
  void KeepCompany();
  void Begin();
  void Call();
  bool Give(const Win& win);
  void End();

  std::vector<rules::bingo::Card>& OfferTo(int64_t player);
  rules::bingo::AvailableForPurchaseUpdated ShopFor(int64_t player);
  rules::bingo::PrizeBoardUpdated BoardFor(int64_t player) const;
  rules::bingo::OpponentsUpdated People() const;
  rules::bingo::Player Told(int64_t player) const;
  int64_t Reward(rules::bingo::Goal goal) const;
  template <class Make>
  void TellAll(Make make);

  Portal& m_portal;
  BingoHall& m_hall;
  const Kind m_kind;
  rules::Chance m_chance;
  std::set<int64_t> m_present;
  std::vector<rules::bingo::Player> m_regulars, m_company;  // nameless ones, and residents
  int m_played = 0;
  double m_nextAt = 0;

  std::map<int64_t, std::vector<rules::bingo::Card>> m_offers;  // for the next match
  std::map<int64_t, std::vector<rules::bingo::Card>> m_cards;   // in the running one, whoever is still here
  std::vector<int> m_balls;                                     // all ninety
  std::vector<Win> m_wins;
  size_t m_called = 0, m_given = 0;
  int64_t m_takings = 0;
  rules::bingo::PrizeBoardUpdated m_board;  // of the last match until the next
};

}  // namespace localportal
