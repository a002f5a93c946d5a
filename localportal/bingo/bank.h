#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "localportal/accounts/accounts.h"

namespace localportal {

// Chips between bingo's players and the house. What somebody pays for cards lies apart until their match has ended: if
// the portal ends before, it gives the stakes back when it begins again.
class BingoBank {
 public:
  explicit BingoBank(Portal& portal);

  // The new balance; none if there are too few chips.
  std::optional<int64_t> Stake(int64_t player, const std::string& match, int64_t chips);
  // Pays all of them or, if it throws, nobody. The stakes of a match that is over go to the house. The new balances.
  std::map<int64_t, int64_t> Pay(const std::map<int64_t, int64_t>& prizes, const std::string& overMatch = {});

  // Of all accounts, stakes and the house: nothing that is played changes it.
  int64_t AllChips();
  int FailNext = 0;  // so many transactions, as when the disk is full

 private:
  void MayFail();

  Accounts& m_accounts;
  Database& m_database;
};

}  // namespace localportal
