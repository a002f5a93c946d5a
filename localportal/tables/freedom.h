#pragma once
#include <google/protobuf/any.pb.h>

#include <cstdint>
#include <set>
#include <string>
#include <vector>

#include "localportal/tables/game.h"

namespace google::protobuf {
class FieldDescriptor;
}

namespace localportal {

// What messages leave open, settled by a seed: told in another order, counted from another number, or left out. It
// lies between a table and its lines, so that games and residents know nothing of it, and stays the same as long as
// the table stands. Without a seed all is told as the games tell it.
//
// It knows fields by their names, which all games share; what only one game leaves open has a line in freedom.cpp.
class Freedom {
 public:
  enum class Of {
    MatchId,      // events without it
    Balance,      // … without what somebody has now
    Names,        // … without who it is about and what became of it, where that goes without saying
    Details,      // a player's id alone, where it says enough
    Deprecated,   // fields without what is out of use
    EmptyCards,   // … without cards that nobody may see
    NotYet,       // no date, 0 or year 1; the board may be there before the match
    FreeSeats,    // not listed
    Order,        // of the players in a list
    Numbers,      // of pawns, sides, seats and rounds
    Marks,        // on what is offered: it has to come back with them
    Silence,      // where an event would tell of nothing
    OffersFirst,  // before the turn in which they hold
    RoundsEnd,    // before or after its summary
    Closing,      // of the table, before the match has ended
    OnlyOnce,     // what a snapshot tells does not follow it
    Share,        // of each prize, for the house
    Sides,        // which of two is the first, and whether results go by player or by team
  };
  static const std::vector<std::pair<Of, const char*>>& All();

  Freedom() = default;
  // VELTRA_VARY=Names,Order takes just these, to find out which one matters.
  explicit Freedom(uint64_t seed);

  bool Has(Of one) const { return m_taken.contains(one); }
  std::string Named() const;
  uint64_t By() const { return m_by; }

  Any Told(const Any& message, const std::string& viewer) const;  // on its way to a player
  Any Heard(const Any& request) const;                            // on its way back: its numbers are the game's again
  void Arrange(std::vector<Effects::Effect>& told) const;         // what one deed brings about
  // Whether a snapshot has told this already.
  bool IsSpared(const Any& afterSnapshot) const;
  // Not the same for each seat: whoever is told of somebody else's has not been told of their own.
  int64_t PrizeOf(int64_t chips, int seat) const { return Has(Of::Share) ? chips - chips / 20 * (seat + 1) : chips; }
  // A payment tells what was paid.
  Any Paid(const Any& event, int64_t chips) const;

 private:
  using Message = google::protobuf::Message;
  using Field = google::protobuf::FieldDescriptor;
  Any Changed(const Any& any, const std::string& viewer, bool isBack) const;
  void Change(Message& message, const std::string& viewer, bool isBack) const;
  bool IsLeftOut(const Message& message, const Field& field, const std::string& viewer) const;
  void Renumber(Message& message, const Field& field, bool isBack) const;
  void SwapSides(Message& message, const Field& field) const;
  void NameByTeam(Message& message, const Field& field) const;
  void List(Message& message, const Field& field) const;
  void Date(Message& message, const Field& field) const;

  uint64_t m_by = 0, m_seed = 0;
  std::set<Of> m_taken;
};

}  // namespace localportal
