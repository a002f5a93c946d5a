#pragma once
#include <map>

#include "engine/latest.h"
#include "localportal/accounts/accounts.h"
#include "quillongames/api/blackjack/blackjack.pb.h"
#include "rules/blackjack.h"

namespace localportal {

// Deals blackjack. It keeps the newest hand of each player: the stake, a seed, and what they did are all of it.
class Blackjack : public engine::Owner {
 public:
  using Snapshot = quillongames::api::blackjack::GameSnapshot;
  // A hand waits so long for its player's next move, also for one who comes back; then it is left behind.
  static constexpr double SecondsToComeBack = 300;

  explicit Blackjack(Portal& portal);
  ~Blackjack() { EndLife(); }

  static quillongames::api::blackjack::Configuration Rules();

  // An open hand is left behind by it.
  Answer<Snapshot> Start(const Account& who, uint64_t bet);
  // Stands on it, but takes the cards that can only help.
  void EndLeftBehind(const Account& who);
  Answer<Snapshot> Do(const Account& who, const std::string& match, rules::blackjack::Move move);
  Snapshot Newest(const Account& who);
  Answer<quillongames::api::blackjack::FSMResponse> States(const Account& who, const std::string& match);

  // Chips in an open hand.
  int64_t StakedBy(const Account& who);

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
  engine::Routine Wait(int64_t account);

  Accounts& m_accounts;
  Database& m_database;
  std::map<int64_t, engine::Latest> m_waits;  // by account
};

}  // namespace localportal
