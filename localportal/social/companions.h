#pragma once
#include "localportal/people/residents.h"
#include "localportal/social/presence.h"

namespace localportal {

class Table;
class Tables;

// Friends at one table: residents follow an invitation, and keep a seat for a friend where they sit.
class Companions : public engine::Owner {
 public:
  explicit Companions(Portal& portal);

  // Whether they like a game that has a beginning and an end, and so a seat worth keeping.
  bool PlaysMatches(const Resident& who) const;
  // The table where they wait for others; one for few chips is opened if they sit nowhere. Null if nobody can join
  // them.
  Table* TableOf(const Resident& who);
  bool IsSeated(int64_t player);
  // At their table, on their side if there are sides. False if there is none, or the player cannot pay the stake.
  bool OfferSeat(const Resident& who, int64_t player);
  // Lets the player find one of their friends at a table with a free seat, if any of them is here.
  void KeepOneWaiting(int64_t player);

 private:
  Table* TableOf(const Resident& who, const std::vector<std::string>& games);
  bool Follow(const Resident& guest, const Presence::Invitation& invitation);

  Portal& m_portal;
  Residents& m_residents;
  Tables& m_tables;
};

}  // namespace localportal
