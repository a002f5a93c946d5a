/*
 * Lays out every place for chips once, and from then on a place is known by its index in that
 * list. SpotOn finds the index from the numbers covered, and Returned uses it to work out what a
 * stake brings back. The order in which MakeSpots adds places is therefore part of the contract.
 * The wheel is a separate table, from which neighbours and named runs are read as a circle.
 */
#include "rules/roulette.h"

#include <algorithm>
#include <cstdlib>
#include <map>

namespace rules::roulette {
namespace {

constexpr std::array Reds = {1, 3, 5, 7, 9, 12, 14, 16, 18, 19, 21, 23, 25, 27, 30, 32, 34, 36};

template <class Test>
std::vector<int> NumbersThat(Test test) {
  std::vector<int> numbers;
  // Starts at 1, so zero belongs to no column, dozen, half, colour or parity.
  for (int number = 1; number < Pockets; ++number)
    if (test(number)) numbers.push_back(number);
  return numbers;
}

// Three numbers stand above one another, twelve such streets side by side.
std::vector<Spot> MakeSpots() {
  std::vector<Spot> spots;
  // These must come first: they make the index of a single number equal to the number.
  for (int number = 0; number < Pockets; ++number) spots.push_back({Kind::Straight, {number}});
  for (int number = 1; number <= 3; ++number) spots.push_back({Kind::Split, {0, number}});
  for (int number = 1; number < Pockets; ++number) {
    // A multiple of three ends its street, so 3 and 4 are no split although they follow one
    // another. The number three further on lies beside it in the next street.
    if (number % 3) spots.push_back({Kind::Split, {number, number + 1}});
    if (number + 3 < Pockets) spots.push_back({Kind::Split, {number, number + 3}});
    if (number % 3 && number + 4 < Pockets)
      spots.push_back({Kind::Corner, {number, number + 1, number + 3, number + 4}});
  }
  for (int first = 1; first < Pockets; first += 3) {
    spots.push_back({Kind::Street, {first, first + 1, first + 2}});
    // The last line starts at 31 and ends at 36; 34 has no street after it.
    if (first + 5 < Pockets)
      spots.push_back({Kind::Line, {first, first + 1, first + 2, first + 3, first + 4, first + 5}});
  }
  for (int third = 0; third < 3; ++third) {
    spots.push_back({Kind::Column, NumbersThat([&](int number) { return (number - 1) % 3 == third; })});
    spots.push_back({Kind::Dozen, NumbersThat([&](int number) { return (number - 1) / 12 == third; })});
  }
  // The first pass adds low, red and odd, the second high, black and even.
  for (const bool second : {false, true}) {
    spots.push_back({Kind::Half, NumbersThat([&](int number) { return number > 18 == second; })});
    spots.push_back(
        {Kind::Color, NumbersThat([&](int number) { return (ColorOf(number) == Color::Black) == second; })});
    spots.push_back({Kind::Parity, NumbersThat([&](int number) { return (number % 2 == 0) == second; })});
  }
  return spots;
}

// Goes clockwise from one number to the other, both included, and past the end of the table if
// need be: from 22 to 25 it passes zero. Both must be on the wheel, since only meeting the last
// number ends the loop.
std::vector<int> Run(int first, int last) {
  std::vector<int> numbers;
  for (int pocket = PocketOf(first);; ++pocket) {
    numbers.push_back(Wheel()[size_t(pocket % Pockets)]);
    if (numbers.back() == last) return numbers;
  }
}

}  // namespace

Color ColorOf(int number) {
  return number == 0 ? Color::Green : std::ranges::count(Reds, number) ? Color::Red : Color::Black;
}

// The search needs sorted numbers, which is why MakeSpots lists them in ascending order.
bool Spot::Covers(int number) const { return std::ranges::binary_search(Numbers, number); }

const std::vector<Spot>& Spots() {
  static const std::vector<Spot> spots = MakeSpots();
  return spots;
}

int SpotOn(std::vector<int> numbers) {
  static const std::map<std::vector<int>, int> known = [] {
    std::map<std::vector<int>, int> spots;
    // The size before the insertion is the index of the spot. This holds only while no two spots
    // have the same numbers, as a refused insertion would shift all later indices.
    for (const auto& spot : Spots()) spots.emplace(spot.Numbers, int(spots.size()));
    return spots;
  }();
  // The keys are sorted, so the numbers have to be as well.
  std::ranges::sort(numbers);
  const auto found = known.find(numbers);
  return found == known.end() ? -1 : found->second;
}

int64_t Returned(int spot, int64_t stake, int number) {
  // An index outside the list throws, a negative one too, because it becomes a huge size_t.
  const Spot& on = Spots().at(size_t(spot));
  // Spots cover 1, 2, 3, 4, 6, 12 or 18 numbers, which all divide 36, so nothing is lost in the
  // division. A corner returns 9 times its stake.
  return on.Covers(number) ? stake * (36 / int64_t(on.Numbers.size())) : 0;
}

const std::array<int, Pockets>& Wheel() {
  static constexpr std::array<int, Pockets> wheel = {0,  32, 15, 19, 4,  21, 2,  25, 17, 34, 6, 27, 13,
                                                     36, 11, 30, 8,  23, 10, 5,  24, 16, 33, 1, 20, 14,
                                                     31, 9,  22, 18, 29, 7,  28, 12, 35, 3,  26};
  return wheel;
}
int PocketOf(int number) { return int(std::ranges::find(Wheel(), number) - Wheel().begin()); }

std::vector<int> Neighbours(int number, int beside) {
  std::vector<int> numbers;
  // Adding Pockets keeps the index from going below zero: two before zero is (0 - 2 + 37) % 37 =
  // 35, where the 3 lies.
  for (int step = -beside; step <= beside; ++step)
    numbers.push_back(Wheel()[size_t((PocketOf(number) + step + Pockets) % Pockets)]);
  return numbers;
}
const std::vector<int>& Tier() {
  static const std::vector<int> tier = Run(27, 33);
  return tier;
}
const std::vector<int>& Voisins() {
  static const std::vector<int> voisins = Run(22, 25);
  return voisins;
}

std::vector<int64_t> FewestChips(int64_t amount) {
  std::vector<int64_t> chips;
  // Taking the largest chip first gives the fewest because each chip is a multiple of the one
  // before it. A rest below 5 is dropped.
  for (auto chip = Chips.rbegin(); chip != Chips.rend(); ++chip)
    for (; amount >= *chip; amount -= *chip) chips.push_back(*chip);
  return chips;
}

const Offer& Offered() {
  static const Offer offer{{{"time", {"20RT", "15RT", "30RT"}}}, {}, {}};
  return offer;
}
// Reading stops at the first letter, so "20RT" gives 20.
int SecondsOf(const Choice& choice) { return std::atoi(choice["time"].c_str()); }

}  // namespace rules::roulette
