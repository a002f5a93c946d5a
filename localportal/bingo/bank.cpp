#include "localportal/bingo/bank.h"

#include <stdexcept>

namespace localportal {

BingoBank::BingoBank(Portal& portal) : m_accounts(portal.Get<Accounts>()), m_database(portal.Get<Database>()) {
  m_database.Run("CREATE TABLE IF NOT EXISTS bingo_house (chips INTEGER NOT NULL)");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_stakes ("
      "account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, match TEXT NOT NULL, chips INTEGER NOT NULL)");
  m_database.Together([&] {
    m_database.Run("INSERT INTO bingo_house SELECT 0 WHERE NOT EXISTS (SELECT 1 FROM bingo_house)");
    for (const auto& row : m_database.Ask("SELECT account, chips FROM bingo_stakes"))
      m_accounts.Pay(row.Int(0), row.Int(1));
    m_database.Run("DELETE FROM bingo_stakes");
  });
}

std::optional<int64_t> BingoBank::Stake(int64_t player, const std::string& match, int64_t chips) {
  std::optional<int64_t> balance;
  m_database.Together([&] {
    balance = m_accounts.Pay(player, -chips);
    if (balance) m_database.Run("INSERT INTO bingo_stakes VALUES (?, ?, ?)", {player, match, chips});
    MayFail();
  });
  return balance;
}

std::map<int64_t, int64_t> BingoBank::Pay(const std::map<int64_t, int64_t>& prizes, const std::string& overMatch) {
  std::map<int64_t, int64_t> balances;
  m_database.Together([&] {
    int64_t paid = 0;
    for (const auto& [player, chips] : prizes) {
      balances[player] = m_accounts.Pay(player, chips).value();
      paid += chips;
    }
    m_database.Run(
        "UPDATE bingo_house SET chips = chips - ? + (SELECT COALESCE(SUM(chips), 0) FROM bingo_stakes WHERE match = ?)",
        {paid, overMatch});
    m_database.Run("DELETE FROM bingo_stakes WHERE match = ?", {overMatch});
    MayFail();
  });
  return balances;
}

int64_t BingoBank::AllChips() {
  return m_database
      .Ask(
          "SELECT (SELECT SUM(chips) FROM accounts) + (SELECT COALESCE(SUM(chips), 0) FROM bingo_stakes) +"
          " (SELECT chips FROM bingo_house)")
      .at(0)
      .Int(0);
}

void BingoBank::MayFail() {
  if (FailNext > 0 && FailNext-- > 0) throw std::runtime_error("the disk is full");
}

}  // namespace localportal
