#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/latest.h"
#include "engine/owner.h"
#include "localportal/portal.h"
#include "rules/chance.h"

namespace localportal {

class Accounts;
class Database;
class Residents;

// Pots that all stakes of a game feed, until somebody wins one. Each has a name, and begins with chips of the house.
//
//   if (pots.IsWonBy(stake, pots.Read("minislot").Chips, chance)) won += pots.Win("minislot", who.Id);
//   pots.Feed("minislot", stake);
//
// Call both where the stake is taken: they change with it, or not at all.
class Pots : public engine::Owner {
 public:
  static constexpr int64_t First = 10'000, Least = 20'000;  // with which one begins, and from which on it can be won

  struct Pot {
    int64_t Chips = First;
    // Who had the last one; nobody: 0.
    int64_t Winner = 0, Won = 0, WonAt = 0;
  };

  explicit Pots(Portal& portal);
  ~Pots() { EndLife(); }

  Pot Read(const std::string& name);
  // Adds a hundredth of the stake.
  void Feed(const std::string& name, int64_t stake);
  // Gives all of it to this player, and begins another one. How much that was.
  int64_t Win(const std::string& name, int64_t account);
  // Whether this stake wins a pot of so many chips. In the long run that gives back a hundredth of all stakes.
  static bool IsWonBy(int64_t stake, int64_t pot, rules::Chance& chance);

  // Hears of each that was won, as soon as that is certain; and of those that residents have fed, with no winner.
  void AtChange(std::function<void(const std::string& name, const Pot&)> told) {
    m_atChange.push_back(std::move(told));
  }

  // What winners were given. The chips of all accounts, less these, change by nothing that happens here.
  int64_t FromTheHouse();

 private:
  engine::Routine Tell(std::string name, int64_t number);
  engine::Routine Live();

  Portal& m_portal;
  Database& m_database;
  Accounts& m_accounts;
  Residents& m_residents;
  std::vector<std::function<void(const std::string&, const Pot&)>> m_atChange;
  engine::Latest m_life;
};

}  // namespace localportal
