#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace rules {

// Something that players choose before they sit down.
struct Option {
  std::string Id;                  // "players", "mode", "points"
  std::vector<std::string> Names;  // text keys; the first is offered first
  // The name of an option before it beside which alone it counts: {"mode", "CLASSIC"}.
  std::pair<std::string, std::string> With = {};
};

// Bets up to `Top` go by one name.
struct BetRange {
  uint32_t Top = 0;
  std::string Name;
};

// One table that can be chosen: a name for each option, and the bet.
struct Choice {
  std::map<std::string, std::string> Names;
  uint32_t Bet = 0;

  const std::string& operator[](const std::string& option) const;  // empty if there is no such option
  bool operator==(const Choice&) const = default;
};

// What can be chosen at a game's tables, once for both sides: the client's cards offer it, the portal has a preset for
// each combination.
struct Offer {
  std::vector<Option> Options;
  std::vector<uint32_t> Bets;  // none: the game has no fixed bet
  std::vector<BetRange> Ranges;

  std::vector<Choice> All() const;
  bool Counts(const Option& option, const Choice& choice) const;
  // Without what doesn't count beside the rest: two choices of the same table are equal.
  Choice Meant(Choice choice) const;
  // The name of the range that a bet lies in.
  const std::string& RangeOf(uint32_t bet) const;
};

// The bets of every game that says nothing else, and the names of their ranges.
const std::vector<uint32_t>& UsualBets();
const std::vector<BetRange>& UsualRanges();

}  // namespace rules
