#pragma once
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "portal/events.h"

namespace portal {

// The player's chips while games play. The account has what they win at once; the bar shows it when the game does, and
// until then the game owes it. A whole balance that anybody else tells holds all of it, so nothing is owed any more.
class Purse : public engine::Service {
 public:
  // What one game owes:
  //   m_purse.Owe(answer.won());  … m_purse.PayOut();
  class Share {
   public:
    Share();
    void Owe(int64_t chips) { *m_owed += chips; }
    void PayOut();
    // For an answer that tells the balance as well, see Hear.
    void Set(int64_t owed) { *m_owed = owed; }
    int64_t Take() { return std::exchange(*m_owed, 0); }  // whoever takes it shows it

   private:
    const std::shared_ptr<int64_t> m_owed;
  };

  Purse();

  // A balance in a game's own answer: shown at once, without what games owe.
  void Hear(OnBalanceUpdated told);
  // Asks the portal for the player's chips and tells all who show them. For whoever has heard nothing for a while:
  // bets, prizes and blinds may have come and gone.
  void Read(engine::Reply<engine::Nothing> isRead = {});

  // Calls that move chips, see TrueBalance::Heed. A balance that is told while one is under way may hold what it moves,
  // or not: then it is read anew when a game pays out.
  void Begin() { ++m_calls; }
  void End() { --m_calls; }

 private:
  std::vector<std::shared_ptr<int64_t>> m_shares;
  int m_calls = 0;
  bool m_isTelling = false, m_isUnsure = false;
};

}  // namespace portal
