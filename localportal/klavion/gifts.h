#pragma once
#include "engine/owner.h"
#include "localportal/klavion/klavion.h"

namespace localportal {

// Gifts at the slots: chips, or free spins, for which the player chooses the machine. Free spins wait for each
// newcomer. Each friend gets one a day; who is friendly returns it.
class SlotsGifts : public engine::Owner {
 public:
  explicit SlotsGifts(Portal& portal);
  ~SlotsGifts() { EndLife(); }

  enum Kind { Chips = 1, FreeSpins = 2 };
  struct Gift {
    int64_t Id = 0;
    Kind Is = Chips;
    int64_t Amount = 0, Until = 0, Sender = 0;
  };
  void Give(const Account& who, Kind kind, int64_t amount, int64_t sender);
  std::vector<Gift> Waiting(const Account& who);
  Klavion::Json Tell(const Account& who);
  // Chips are paid, and free spins taken to a machine. None if it isn't there any more.
  std::optional<Gift> Take(const Account& who, int64_t id, Kind kind, int machine);

  // The free spins that were taken to this machine, and have not begun there.
  std::optional<Gift> At(const Account& who, int machine);
  void End(const Gift& gift);

  // Those who got none have one from today, or are nobody's friends.
  std::vector<std::string> Send(const Account& who, Kind kind, const std::vector<std::string>& friends);
  std::vector<std::string> SentToday(const Account& who);  // to friends, by their ids on the social network

 private:
  engine::Routine Return(Account to, Kind kind, int64_t from);
  std::vector<Gift> Ask(const std::string& condition, const std::vector<Database::Value>& values);
  void Welcome(const Account& who);

  Portal& m_portal;
  Database& m_database;
};

}  // namespace localportal
