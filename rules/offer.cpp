/*
 * Lists every table that an offer allows, and reduces a choice to the parts that matter. All goes
 * through the options in order and asks Counts about each choice built so far, so an option must
 * stand after the one that its With names. Meant makes the same test and erases what fails it.
 */
#include "rules/offer.h"

#include <algorithm>

namespace rules {
namespace {
// Lives as long as the program, because operator[] and RangeOf return references to it.
const std::string None;
}

const std::string& Choice::operator[](const std::string& option) const {
  const auto found = Names.find(option);
  return found == Names.end() ? None : found->second;
}

std::vector<Choice> Offer::All() const {
  // One empty choice to grow from; without it the loops would add nothing. A mode of A or B, with
  // points of 100 or 200 only beside A, gives three choices: A 100, A 200 and B.
  std::vector<Choice> all(1);
  for (const auto& option : Options) {
    std::vector<Choice> longer;
    for (const auto& choice : all) {
      if (!Counts(option, choice)) {
        longer.push_back(choice);
        continue;
      }
      for (const auto& name : option.Names) {
        longer.push_back(choice);
        longer.back().Names[option.Id] = name;
      }
    }
    all = std::move(longer);
  }
  if (Bets.empty()) return all;
  std::vector<Choice> withBets;
  for (auto choice : all)
    for (const uint32_t bet : Bets) {
      choice.Bet = bet;
      withBets.push_back(choice);
    }
  return withBets;
}

bool Offer::Counts(const Option& option, const Choice& choice) const {
  return option.With.first.empty() || choice[option.With.first] == option.With.second;
}

// Counts sees what is already erased, so a later option that depended on an erased one goes too.
Choice Offer::Meant(Choice choice) const {
  for (const auto& option : Options)
    if (!Counts(option, choice)) choice.Names.erase(option.Id);
  return choice;
}

const std::string& Offer::RangeOf(uint32_t bet) const {
  // The first range whose Top reaches the bet wins, so Ranges must rise. With the usual ones 1'000
  // is BET_LOW and 1'001 is BET_MEDIUM; a bet above the last Top gets the last name.
  const auto found =
      std::find_if(Ranges.begin(), Ranges.end(), [bet](const BetRange& range) { return bet <= range.Top; });
  return found == Ranges.end() ? (Ranges.empty() ? None : Ranges.back().Name) : found->Name;
}

const std::vector<uint32_t>& UsualBets() {
  static const std::vector<uint32_t> bets = {100,     500,     1'000,     5'000,     10'000,    50'000,
                                             100'000, 500'000, 1'000'000, 2'500'000, 5'000'000, 10'000'000};
  return bets;
}

const std::vector<BetRange>& UsualRanges() {
  static const std::vector<BetRange> ranges = {{1'000, "BET_LOW"},
                                               {10'000, "BET_MEDIUM"},
                                               {100'000, "BET_HIGH"},
                                               {2'500'000, "BET_VIP"},
                                               {10'000'000, "BET_SUPERVIP"}};
  return ranges;
}

}  // namespace rules
