#include "localportal/accounts/pots.h"

#include <algorithm>

#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"

namespace localportal {

Pots::Pots(Portal& portal)
    : m_portal(portal),
      m_database(portal.Get<Database>()),
      m_accounts(portal.Get<Accounts>()),
      m_residents(portal.Get<Residents>()) {
  // In hundredths of a chip, so that small stakes count, too.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS pots (name TEXT PRIMARY KEY, hundredths INTEGER NOT NULL, wins INTEGER NOT NULL "
      "DEFAULT 0, winner INTEGER NOT NULL DEFAULT 0, won INTEGER NOT NULL DEFAULT 0, won_at INTEGER NOT NULL DEFAULT "
      "0, paid INTEGER NOT NULL DEFAULT 0)");
  m_residents.AtWake([this] { m_life = Live(); });
}

Pots::Pot Pots::Read(const std::string& name) {
  const auto rows = m_database.Ask("SELECT hundredths, winner, won, won_at FROM pots WHERE name = ?", {name});
  if (rows.empty()) return {};
  return {rows[0].Int(0) / 100, rows[0].Int(1), rows[0].Int(2), rows[0].Int(3)};
}

void Pots::Feed(const std::string& name, int64_t stake) {
  m_database.Run(
      "INSERT INTO pots (name, hundredths) VALUES (?1, ?2 + ?3) ON CONFLICT (name) DO UPDATE SET hundredths = "
      "hundredths + ?3",
      {name, First * 100, stake});
}

int64_t Pots::Win(const std::string& name, int64_t account) {
  int64_t chips = 0, number = 0;
  m_database.Together([&] {
    Feed(name, 0);
    chips = Read(name).Chips;
    m_database.Run(
        "UPDATE pots SET hundredths = hundredths + (?2 - ?3) * 100, wins = wins + 1, winner = ?4, won = ?3, won_at = "
        "?5, paid = paid + ?3 WHERE name = ?1",
        {name, First, chips, account, Database::Now()});
    number = m_database.Ask("SELECT wins FROM pots WHERE name = ?", {name}).at(0).Int(0);
    m_accounts.Pay(account, chips);
  });
  Tell(name, number);
  return chips;
}

// Stakes above a tenth of it have no better chance: nobody buys it.
bool Pots::IsWonBy(int64_t stake, int64_t pot, rules::Chance& chance) {
  if (pot < Least || stake <= 0) return false;
  return chance.Next() % uint64_t(100 * pot) < uint64_t(std::min(stake, pot / 10));
}

int64_t Pots::FromTheHouse() { return m_database.Ask("SELECT SUM(paid) FROM pots").at(0).Int(0); }

// What it was won in may yet be taken back.
engine::Routine Pots::Tell(std::string name, int64_t number) {
  co_await engine::NextFrame();
  if (m_database.Ask("SELECT name FROM pots WHERE name = ? AND wins >= ?", {name, number}).empty()) co_return;
  const Pot pot = Read(name);
  for (const auto& told : m_atChange) told(name, pot);
}

// Residents play, too, wherever that is: pots grow, and somebody else wins one now and then.
engine::Routine Pots::Live() {
  constexpr int64_t Stake = 2'000;
  constexpr int Rounds = 100;
  while (m_residents.AreAwake()) {
    co_await engine::RealSeconds(m_residents.Between(30, 90));
    for (const auto& row : m_database.Ask("SELECT name FROM pots")) {
      const std::string name = row.Text(0);
      Feed(name, Stake * Rounds);
      rules::Chance chance(uint64_t(m_residents.Between(0, 1e15)));
      bool isWon = false;
      for (int round = 0; round < Rounds; ++round) isWon |= IsWonBy(Stake, Read(name).Chips, chance);
      if (const auto* winner = isWon ? m_residents.Next() : nullptr)
        Win(name, winner->Id);
      else
        for (const auto& told : m_atChange) told(name, {.Chips = Read(name).Chips});
    }
  }
}

}  // namespace localportal
