#pragma once
#include <map>
#include <string>
#include <vector>

#include "tables/record/game_record.h"

namespace tables {

// What the player has set on a card of the lobby, or for a new table: a value for each option, and the bet. It
// remembers the last choice of each.
class ModeCard {
 public:
  static constexpr const char* Any = "METAKEY_ANY";  // whatever there is
  static constexpr const char* Bet = "bet";
  enum class Bets { Ranges, All, VIP };

  struct Selector {
    std::string Id;
    std::vector<std::string> Names;  // of a bet: none, it has values
    size_t Index = 0;
    std::string Drawn;  // what "any" stands for if a table has to be made
    size_t Count = 0;
    bool IsAtStart = false, IsAtEnd = false;        // there is no going on
    std::pair<std::string, std::string> With = {};  // see rules::Option
  };

  // A card for one way to sit; or, without one, for a new table with all that can be chosen.
  ModeCard(const GameRecord& game, const Seating* seating, Bets bets, int64_t chips);

  const std::vector<Selector>& Selectors() const { return m_selectors; }
  const Selector* Find(const std::string& id) const;
  // Whether it can still be chosen beside the rest.
  bool Counts(const Selector& selector) const;
  // One step on or back. Names go round, bets end.
  void Step(const std::string& id, int by);
  void SetChips(int64_t chips) { m_chips = chips; }

  // The table that this asks for, "any" settled.
  rules::Choice Choice() const;
  // The same as a search has it: option by option, with "any" where it is all the same.
  std::map<std::string, std::string> Options() const;
  // The bet that the player can afford in the chosen range, or the chosen one.
  uint32_t BetAmount() const;
  // The chips that one must have to sit down: the bet, or where there is none, what a seat takes.
  uint32_t Price() const { return m_game.AccessTo ? m_game.AccessTo(Choice()) : BetAmount(); }
  // From the lowest to the highest bet of the chosen range.
  std::pair<uint32_t, uint32_t> Interval() const;
  // For a play that a video pays: the dearest bet that costs the player nothing. 0 takes it back.
  void SetFreeBet(uint32_t paid);

  const std::string& Name() const { return m_name; }
  // What statistics call its buttons; nothing if they don't count them.
  std::string ActionName(const char* what) const;

 private:
  std::string KeyOf(const Selector& selector) const;
  void Settle();

  const GameRecord& m_game;
  const Seating* m_seating;
  const std::string m_name;
  int64_t m_chips;
  std::vector<Selector> m_selectors;
  std::vector<uint32_t> m_bets;  // that can be chosen, if there are no ranges
  std::vector<rules::BetRange> m_ranges;
  uint32_t m_freeBet = 0;
};

}  // namespace tables
