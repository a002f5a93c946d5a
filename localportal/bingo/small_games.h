#pragma once
#include <optional>

#include "localportal/accounts/pots.h"
#include "localportal/bingo/hall.h"
#include "rules/bingo_company_messages.h"
#include "rules/small_games.h"

namespace localportal {

// The slot and the poker beside bingo's match. Each bet and what it wins change together, so a line that breaks costs
// nobody anything.
class BingoSmallGames : public engine::Owner {
 public:
  static constexpr const char *SlotPot = "bingo-slot", *PokerPot = "bingo-poker";
  static constexpr int Points = 10;  // for two fives
  static constexpr int FirstSpins = 3, FirstDeals = 2;

  BingoSmallGames(Portal& portal, BingoHall& hall);
  ~BingoSmallGames() { EndLife(); }

  int FreeSpins(int64_t player) { return int(Of(player).Int(0)); }
  // Cards that wait for their exchange are as good as a free deal: whoever has lost the line finds them there.
  int FreeDeals(int64_t player) { return int(Of(player).Int(1)) + (Of(player).Text(4).empty() ? 0 : 1); }

  // For tests: how the next spin ends.
  std::optional<rules::bingo::SmallSlot::Figures> NextSpin;

 private:
  void Take(int64_t player, const rules::bingo::Spin& wish);
  void Take(int64_t player, const rules::bingo::Deal& wish);
  void Take(int64_t player, const rules::bingo::Draw& wish);
  // The free spin that the last one has brought for somebody else, if it still waits.
  void PassOn(int64_t player);
  engine::Routine Return(int64_t resident, int64_t player);
  void GiveSpin(int64_t from, int64_t to);
  engine::Routine TellPots();
  // When the reels stand, and the cards lie open.
  engine::Routine TellPrize(int64_t player, bool hasPoints);

  Database::Row Of(int64_t player);
  bool MayPay(int64_t player, int64_t bet, int64_t free);
  int64_t Neighbour(int64_t player);

  Portal& m_portal;
  BingoHall& m_hall;
  Database& m_database;
  Pots& m_pots;
  rules::Chance m_chance;
};

}  // namespace localportal
