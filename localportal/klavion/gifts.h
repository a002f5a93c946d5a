#pragma once
#include "localportal/klavion/klavion.h"

namespace localportal {

// Gifts at the slots: chips, or free spins, for which the player chooses the machine. Two wait for each newcomer.
class SlotsGifts {
 public:
  explicit SlotsGifts(Portal& portal);

  enum Kind { Chips = 1, FreeSpins = 2 };
  struct Gift {
    int64_t Id = 0;
    Kind Is = Chips;
    int64_t Amount = 0, Until = 0;
  };
  void Give(const Account& who, Kind kind, int64_t amount);
  std::vector<Gift> Waiting(const Account& who);
  Klavion::Json Tell(const Account& who);
  // Chips are paid, and free spins taken to a machine. None if it isn't there any more.
  std::optional<Gift> Take(const Account& who, int64_t id, Kind kind, int machine);

  // The free spins that were taken to this machine, and have not begun there.
  std::optional<Gift> At(const Account& who, int machine);
  void End(const Gift& gift);

 private:
  std::vector<Gift> Ask(const std::string& condition, const std::vector<Database::Value>& values);
  void Welcome(const Account& who);

  Portal& m_portal;
  Database& m_database;
};

}  // namespace localportal
