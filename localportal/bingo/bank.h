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

// Chips and free cards between bingo's players and the house. What somebody pays for a match lies apart until that has
// ended: if the portal ends before, it gives the stakes back when it begins again.
class BingoBank {
 public:
  explicit BingoBank(Portal& portal);

  // The new balance; none if there are too few chips.
  std::optional<int64_t> Stake(int64_t player, const std::string& match, int64_t chips);
  // The same with free cards, which are for rooms of one price. False if there are too few.
  bool StakeFreeCards(int64_t player, const std::string& match, int64_t price, int count);
  int FreeCards(int64_t player, int64_t price);
  void GiveFreeCards(int64_t player, int64_t price, int count);

  // Pays all of them or, if it throws, nobody. The new balances.
  std::map<int64_t, int64_t> Pay(const std::map<int64_t, int64_t>& prizes);
  // The same with the last prize of a match: its stakes go to the house, and what else it leaves is written with them.
  std::map<int64_t, int64_t> PayLast(const std::map<int64_t, int64_t>& prizes, const std::string& match,
                                     const std::function<void()>& also);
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
  std::map<int64_t, int64_t> PayEach(const std::map<int64_t, int64_t>& prizes);
  void MayFail();

  Accounts& m_accounts;
  Database& m_database;
  Pots& m_pots;
};

}  // namespace localportal
