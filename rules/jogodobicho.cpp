/*
 * Works out what bets on animals or on the last digits of a number win, and which stakes a table
 * takes. An empty list of animals marks a bet on a number, and HundredthsOf sends it to ForNumber;
 * for animals it counts hits and looks them up in HundredthsFor. Draws may be incomplete: missing
 * ones win nothing yet.
 */
#include "rules/jogodobicho.h"

#include <algorithm>
#include <cctype>
#include <set>

namespace rules::jogodobicho {
namespace {

int PowerOfTen(int digits) { return digits == 2 ? 100 : digits == 3 ? 1'000 : 10'000; }

int64_t ForNumber(const Bet& bet, const Draws& draws) {
  const int64_t first = bet.Digits == 2 ? 50 : bet.Digits == 3 ? 500 : 5'000;
  const int64_t later = bet.Digits == 2 ? 7 : bet.Digits == 3 ? 60 : 600;
  int64_t times = 0;
  for (size_t place = 0; place < draws.size(); ++place) {
    if (!draws[place]) continue;
    // An exact hit pays by place; otherwise the same animal still pays the stake once. For 42, a
    // draw of 4342 is a hit and 1243 only the animal.
    if (*draws[place] % PowerOfTen(bet.Digits) == bet.Number)
      times += place == 0 ? first : later;
    else if (AnimalOf(*draws[place]) == AnimalOf(bet.Number))
      ++times;
  }
  return 100 * times;
}

}  // namespace

// Moves 01 to 0 and 00 to 99 before dividing by four, so 04 gives 1 and 00 gives 25.
int AnimalOf(int number) { return (number % 100 + 99) % 100 / 4 + 1; }
std::array<int, 4> EndingsOf(int animal) { return {4 * animal - 3, 4 * animal - 2, 4 * animal - 1, 4 * animal % 100}; }

size_t MissingIn(const Draws& draws) {
  return size_t(std::ranges::count_if(draws, [](const auto& draw) { return !draw; }));
}

bool IsBet(const Bet& bet) {
  if (bet.Animals.empty())
    return bet.Digits >= 2 && bet.Digits <= 4 && bet.Number >= 0 && bet.Number < PowerOfTen(bet.Digits);
  // The same animal may be named more than once.
  return bet.Digits == 0 && bet.Animals.size() <= size_t(Places) &&
         std::ranges::all_of(bet.Animals, [](int animal) { return animal >= 1 && animal <= Animals; });
}

int64_t HundredthsFor(size_t animals, int hits, bool inOrder) {
  // A row for each number of animals, a column for each number of hits.
  static constexpr int64_t table[Places][Places] = {
      {300}, {100, 1'200}, {75, 300, 4'200}, {20, 150, 2'200, 50'000}, {20, 100, 800, 15'000, 1'700'000}};
  static constexpr int64_t ordered[Places] = {1'200, 9'500, 70'000, 400'000, 1'700'000};
  if (animals < 1 || animals > size_t(Places) || hits < 1 || size_t(hits) > animals) return 0;
  return inOrder && size_t(hits) == animals ? ordered[animals - 1] : table[animals - 1][hits - 1];
}

int64_t HundredthsOf(const Bet& bet, const Draws& draws) {
  if (bet.Animals.empty()) return bet.Digits ? ForNumber(bet, draws) : 0;
  std::multiset<int> drawn;
  bool inOrder = true;
  for (size_t place = 0; place < draws.size(); ++place) {
    if (draws[place]) drawn.insert(AnimalOf(*draws[place]));
    // The order holds only if the first places show the animals as they were named; a missing draw
    // breaks it.
    if (place < bet.Animals.size()) inOrder &= draws[place] && AnimalOf(*draws[place]) == bet.Animals[place];
  }
  int hits = 0;  // each draw serves one of the animals
  for (const int animal : bet.Animals)
    if (const auto found = drawn.find(animal); found != drawn.end()) {
      // Removes one copy only: erasing by value would take all equal ones.
      drawn.erase(found);
      ++hits;
    }
  return HundredthsFor(bet.Animals.size(), hits, inOrder);
}

bool WinsJackpot(const Bet& bet, const Draws& draws) {
  // Longer numbers take part with their last two digits.
  return bet.Digits > 0 && draws[0] && *draws[0] % 100 == bet.Number % 100;
}

const Offer& Offered() {
  static const Offer offer{{}, {10, 5'000}, {{10, "BICHO_SMALL_BETS"}, {5'000, "BICHO_LARGE_BETS"}}};
  return offer;
}
std::vector<int64_t> StakesOf(const Choice& choice) {
  // A stake of 5'000 is in both lists.
  if (choice.Bet < 5'000) return {10, 25, 100, 250, 500, 1'000, 2'500, 5'000};
  return {5'000, 10'000, 50'000, 100'000, 250'000, 500'000, 1'000'000};
}

uint32_t LeastBetIn(const std::string& room) {
  static const std::set<std::string> small = {"casuals", "beginners", "friends", "couples", "singles", "funny people"};
  std::string name = room;
  // tolower is undefined for negative values, which a plain char can have.
  for (char& letter : name) letter = char(std::tolower(static_cast<unsigned char>(letter)));
  return small.contains(name) ? 10 : 5'000;
}

}  // namespace rules::jogodobicho
