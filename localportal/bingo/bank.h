#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "localportal/accounts/accounts.h"
#include "localportal/accounts/pots.h"
#include "rules/bingo_messages.h"

namespace localportal {

// Chips and free cards between bingo's players and the house. What somebody pays for a match lies apart until that
// begins, and then what their cards win in it, until it is told. If the portal ends before, it pays that when it begins
// again: nobody takes back a match that they have seen.
class BingoBank {
 public:
  explicit BingoBank(Portal& portal);

  // The new balance; none if there are too few chips.
  std::optional<int64_t> Stake(int64_t player, const std::string& match, int64_t chips);
  // The same with free cards, which are for rooms of one price. False if there are too few.
  bool StakeFreeCards(int64_t player, const std::string& match, int64_t price, int count);
  // Chips that lie apart for this player.
  int64_t StakedBy(int64_t player);
  int FreeCards(int64_t player, int64_t price);
  void GiveFreeCards(int64_t player, int64_t price, int count);

  // The stakes of a match go to the house, and it lays all prizes aside. `also` is written with them, or nothing is.
  void SetAside(const std::string& match, const std::map<int64_t, int64_t>& prizes, const std::function<void()>& also);
  // Pays some of them, all or nobody. The new balances.
  std::map<int64_t, int64_t> PayPrizes(const std::string& match, const std::map<int64_t, int64_t>& prizes,
                                       const std::function<void()>& also);
  // The house pays for something else.
  void Pay(const std::map<int64_t, int64_t>& gifts);
  // An extra ball is paid, and brings what it wins. The new balance; none if there are too few chips.
  std::optional<int64_t> PlayExtraBall(int64_t player, int64_t price, int64_t prize);

  // The player pays the house for something else, or is paid if it is negative, and `also` is changed with it. The new
  // balance; none if there are too few chips, and then nothing has changed.
  std::optional<int64_t> Trade(int64_t player, int64_t chips, const std::function<void()>& also);

  // A new room begins with this pot.
  rules::bingo::Jackpot Jackpot(const std::string& room, int64_t first);
  void SetJackpot(const std::string& room, const rules::bingo::Jackpot& jackpot);

  // Of all accounts, stakes and the house, less what pots have paid: nothing that is played changes it.
  int64_t AllChips();
  int FailNext = 0;  // so many transactions, as when the disk is full

 private:
  void MayFail();

  Accounts& m_accounts;
  Database& m_database;
  Pots& m_pots;
};

}  // namespace localportal
