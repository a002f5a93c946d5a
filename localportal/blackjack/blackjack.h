#pragma once
#include "localportal/accounts/accounts.h"
#include "quillongames/api/blackjack/blackjack.pb.h"
#include "rules/blackjack.h"

namespace localportal {

// Deals blackjack. It keeps the newest hand of each player: the stake, a seed, and what they did are all of it.
class Blackjack {
 public:
  using Snapshot = quillongames::api::blackjack::GameSnapshot;
  explicit Blackjack(Portal& portal);

  static quillongames::api::blackjack::Configuration Rules();

  // A hand that was left behind is played to its end before: its player has stood on it.
  Answer<Snapshot> Start(const Account& who, uint64_t bet);
  void EndLeftBehind(const Account& who);
  Answer<Snapshot> Do(const Account& who, const std::string& match, rules::blackjack::Move move);
  Snapshot Newest(const Account& who);

  rules::Chance Seeds;  // a test may set it

 private:
  struct Kept {
    int64_t Number = 0, Bet = 0;
    uint64_t Seed = 0;
    std::string Moves;
    rules::blackjack::Round Round() const { return rules::blackjack::Round(Seed, Moves); }
  };
  std::optional<Kept> Of(const Account& who);
  void Keep(const Account& who, const Kept& hand);
  static Snapshot Tell(const Account& who, const Kept& hand);

  Accounts& m_accounts;
  Database& m_database;
};

}  // namespace localportal
