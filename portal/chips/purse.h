#pragma once
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "engine/app.h"
#include "engine/latest.h"
#include "engine/reply.h"
#include "portal/events.h"

namespace portal {

// Keeps the player's chips, UserSessionData::Chips, as OnBalanceUpdated tells them, also while games play. The account
// has what they win at once; the bar shows it when the game does, and until then the game owes it. A whole balance that
// anybody else tells holds what is owed, so that is forgotten; it may also hold what a running round moves, or not, so
// when that round pays out, the balance is read anew.
class Purse : public engine::Service {
  struct Debt {
    int64_t Chips = 0;
    bool IsInRound = false, IsUnsure = false;
  };

 public:
  // What one game owes:
  //   m_purse.Owe(answer.won());  … m_purse.PayOut();
  class Share {
   public:
    Share();
    void Owe(int64_t chips) { m_debt->Chips += chips; }
    // The number counts for so long.
    void PayOut(engine::Reply<engine::Nothing> isSeen = {}, float seconds = 1);
    // Whether the portal may pay or take chips of which the game hears later. Calls say so by themselves.
    void SetInRound(bool isInRound) { m_debt->IsInRound = isInRound; }
    // For an answer that tells the balance as well, see Hear.
    void Set(int64_t owed) { m_debt->Chips = owed; }
    int64_t Take() { return std::exchange(m_debt->Chips, 0); }  // whoever takes it shows it

   private:
    const std::shared_ptr<Debt> m_debt;
  };

  Purse();

  // Takes a stake from the chips that the player sees; a negative one is put back.
  void Spend(int64_t stake);
  // A prize that a screen shows by itself, on top of all else.
  void Add(int64_t prize);
  // Somebody has told the account's whole balance.
  void TakeWhole();
  // A balance in a game's own answer: shown at once, without what games owe.
  void Hear(OnBalanceUpdated told);
  // Asks the portal for the player's chips and tells all who show them. For whoever has heard nothing for a while:
  // bets, prizes and blinds may have come and gone.
  void Read(engine::Reply<engine::Nothing> isRead = {});
  // The portal has told of a stake that it took, and that was spent here. A balance told just before may have been
  // without it already: then it is read once more.
  void ReadIfToldBefore();

  // Calls that move chips, see TrueBalance::Heed. Each is a round for all games.
  void Begin() { ++m_calls; }
  void End() { --m_calls; }
  // The small games also play at home. A hand that only waits for the player is no reason to read nothing.
  bool IsPlaying() const;

 private:
  void Keep(const OnBalanceUpdated& told);
  void Tell(const OnBalanceUpdated& told);
  engine::Routine ReadInTime();

  std::vector<std::shared_ptr<Debt>> m_shares;
  engine::Latest m_reading;
  int m_calls = 0;
  double m_toldWhole = -1e9;  // when somebody last told the whole balance
  bool m_isTelling = false;
};

}  // namespace portal
