#include "localportal/bingo/bank.h"

#include <stdexcept>

#include "localportal/bingo/settled.h"

namespace localportal {

BingoBank::BingoBank(Portal& portal)
    : m_accounts(portal.Get<Accounts>()), m_database(portal.Get<Database>()), m_pots(portal.Get<Pots>()) {
  m_database.Run("CREATE TABLE IF NOT EXISTS bingo_house (chips INTEGER NOT NULL)");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_jackpots (room TEXT PRIMARY KEY, pot INTEGER NOT NULL, ball INTEGER NOT NULL)");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_free_cards (account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      " price INTEGER NOT NULL, count INTEGER NOT NULL, PRIMARY KEY (account, price))");
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS bingo_stakes (account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      " match TEXT NOT NULL, chips INTEGER NOT NULL, free_cards INTEGER NOT NULL DEFAULT 0,"
      " price INTEGER NOT NULL DEFAULT 0)");
  m_database.Together([&] {
    m_database.Run("INSERT INTO bingo_house SELECT 0 WHERE NOT EXISTS (SELECT 1 FROM bingo_house)");
    for (const auto& row : m_database.Ask("SELECT account, chips, free_cards, price FROM bingo_stakes")) {
      m_accounts.Pay(row.Int(0), row.Int(1));
      if (row.Int(2) > 0) GiveFreeCards(row.Int(0), row.Int(3), int(row.Int(2)));
    }
    m_database.Run("DELETE FROM bingo_stakes");
  });
}

std::optional<int64_t> BingoBank::Stake(int64_t player, const std::string& match, int64_t chips) {
  std::optional<int64_t> balance;
  m_database.Together([&] {
    balance = m_accounts.Pay(player, -chips);
    if (balance)
      m_database.Run("INSERT INTO bingo_stakes (account, match, chips) VALUES (?, ?, ?)", {player, match, chips});
    MayFail();
  });
  return balance;
}

bool BingoBank::StakeFreeCards(int64_t player, const std::string& match, int64_t price, int count) {
  bool hasPaid = false;
  m_database.Together([&] {
    hasPaid =
        m_database.Run("UPDATE bingo_free_cards SET count = count - ? WHERE account = ? AND price = ? AND count >= ?",
                       {int64_t(count), player, price, int64_t(count)}) > 0;
    if (hasPaid)
      m_database.Run("INSERT INTO bingo_stakes VALUES (?, ?, 0, ?, ?)", {player, match, int64_t(count), price});
    MayFail();
  });
  return hasPaid;
}

int64_t BingoBank::StakedBy(int64_t player) {
  return m_database.Ask("SELECT COALESCE(SUM(chips), 0) FROM bingo_stakes WHERE account = ?", {player}).at(0).Int(0);
}

int BingoBank::FreeCards(int64_t player, int64_t price) {
  const auto rows =
      m_database.Ask("SELECT count FROM bingo_free_cards WHERE account = ? AND price = ?", {player, price});
  return rows.empty() ? 0 : int(rows[0].Int(0));
}

void BingoBank::GiveFreeCards(int64_t player, int64_t price, int count) {
  m_database.Run(
      "INSERT INTO bingo_free_cards VALUES (?, ?, ?) ON CONFLICT DO UPDATE SET count = count + excluded.count",
      {player, price, int64_t(count)});
}

void BingoBank::SetAside(const std::string& match, const std::map<int64_t, int64_t>& prizes,
                         const std::function<void()>& also) {
  m_database.Together([&] {
    m_database.Run(
        "UPDATE bingo_house SET chips = chips + (SELECT COALESCE(SUM(chips), 0) FROM bingo_stakes WHERE match = ?)",
        {match});
    m_database.Run("DELETE FROM bingo_stakes WHERE match = ?", {match});
    for (const auto& [player, chips] : prizes) {
      m_database.Run("INSERT INTO bingo_stakes (account, match, chips) VALUES (?, ?, ?)", {player, match, chips});
      m_database.Run("UPDATE bingo_house SET chips = chips - ?", {chips});
    }
    also();
    MayFail();
  });
}

std::map<int64_t, int64_t> BingoBank::PayPrizes(const std::string& match, const std::map<int64_t, int64_t>& prizes,
                                                const std::function<void()>& also) {
  std::map<int64_t, int64_t> balances;
  m_database.Together([&] {
    for (const auto& [player, chips] : prizes) {
      balances[player] = m_accounts.Pay(player, chips).value();
      m_database.Run("UPDATE bingo_stakes SET chips = chips - ? WHERE account = ? AND match = ?",
                     {chips, player, match});
    }
    m_database.Run("DELETE FROM bingo_stakes WHERE match = ? AND chips = 0", {match});
    also();
    MayFail();
  });
  return balances;
}

void BingoBank::Pay(const std::map<int64_t, int64_t>& gifts) {
  m_database.Together([&] {
    for (const auto& [player, chips] : gifts) {
      m_accounts.Pay(player, chips);
      m_database.Run("UPDATE bingo_house SET chips = chips - ?", {chips});
    }
    MayFail();
  });
}

std::optional<int64_t> BingoBank::PlayExtraBall(int64_t player, int64_t price, int64_t prize) {
  std::optional<int64_t> balance;
  m_database.Together([&] {
    balance = m_accounts.Pay(player, -price);
    if (balance && prize > 0) balance = m_accounts.Pay(player, prize);
    if (balance) m_database.Run("UPDATE bingo_house SET chips = chips + ?", {price - prize});
    MayFail();
  });
  return balance;
}

std::optional<int64_t> BingoBank::Trade(int64_t player, int64_t chips, const std::function<void()>& also) {
  std::optional<int64_t> balance;
  m_database.Together([&] {
    balance = m_accounts.Pay(player, -chips);
    if (!balance) return;
    m_database.Run("UPDATE bingo_house SET chips = chips + ?", {chips});
    also();
    MayFail();
  });
  return balance;
}

rules::bingo::Jackpot BingoBank::Jackpot(const std::string& room, int64_t first) {
  const auto rows = m_database.Ask("SELECT pot, ball FROM bingo_jackpots WHERE room = ?", {room});
  return rows.empty() ? rules::bingo::Jackpot{first, SettledBingo::FirstSuperBall}
                      : rules::bingo::Jackpot{rows[0].Int(0), int(rows[0].Int(1))};
}

void BingoBank::SetJackpot(const std::string& room, const rules::bingo::Jackpot& jackpot) {
  m_database.Run("INSERT OR REPLACE INTO bingo_jackpots VALUES (?, ?, ?)", {room, jackpot.Pot, int64_t(jackpot.Ball)});
}

int64_t BingoBank::AllChips() {
  const int64_t pots = m_pots.FromTheHouse();
  return m_database
             .Ask(
                 "SELECT (SELECT SUM(chips) FROM accounts) + (SELECT COALESCE(SUM(chips), 0) FROM bingo_stakes) +"
                 " (SELECT chips FROM bingo_house)")
             .at(0)
             .Int(0) -
         pots;
}

void BingoBank::MayFail() {
  if (FailNext > 0 && FailNext-- > 0) throw std::runtime_error("the disk is full");
}

}  // namespace localportal
