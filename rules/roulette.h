#pragma once
#include <array>
#include <string>
#include <vector>

#include "rules/offer.h"

// Roulette with a single zero: 154 places where chips can lie, and what they return.
namespace rules::roulette {

constexpr int Pockets = 37;
constexpr int64_t MostOnSpot = 200'000, MostInAll = 5'000'000;  // of one player, in one round

enum class Color { Green, Red, Black };
Color ColorOf(int number);

enum class Kind { Straight, Split, Street, Corner, Line, Column, Dozen, Half, Color, Parity };

// A place for chips. Its numbers are sorted, and no other place has the same.
struct Spot {
  Kind Is = Kind::Straight;
  std::vector<int> Numbers;
  bool Covers(int number) const;
};
// The first 37 are the numbers themselves.
const std::vector<Spot>& Spots();
// In whatever order; -1 if no chip can lie so.
int SpotOn(std::vector<int> numbers);
inline bool IsSpot(int spot) { return spot >= 0 && size_t(spot) < Spots().size(); }

// What comes back when this number has won, the stake included; 0 if it is lost.
int64_t Returned(int spot, int64_t stake, int number);

// The numbers as they lie on the wheel, clockwise.
const std::array<int, Pockets>& Wheel();
int PocketOf(int number);
// The number in the middle, with so many beside it on either side.
std::vector<int> Neighbours(int number, int beside = 2);
// Two runs of the wheel that have a name: opposite the zero, and around it.
const std::vector<int>& Tier();
const std::vector<int>& Voisins();

// The chips there are, the smallest first, and the fewest that make up an amount, the largest first. What is less than
// the smallest chip is left out.
constexpr std::array<int64_t, 9> Chips = {5, 25, 50, 100, 500, 1'000, 5'000, 25'000, 100'000};
std::vector<int64_t> FewestChips(int64_t amount);

// The tables differ in the seconds for betting: "20RT".
const Offer& Offered();
int SecondsOf(const Choice& choice);

}  // namespace rules::roulette
