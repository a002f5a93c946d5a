#include "roulette/solo/solo_table.h"

#include <algorithm>
#include <numeric>

#include "rules/roulette.h"

namespace roulette {

constexpr size_t High = 9;  // a stack of more chips is exchanged

const std::vector<Numbers>& SoloSpots() {
  static const std::vector<Numbers> spots = [] {
    std::vector<Numbers> all;
    for (const auto& spot : rules::roulette::Spots()) all.push_back(spot.Numbers);
    for (const auto& corner : {Numbers{0, 1, 2}, Numbers{0, 2, 3}, Numbers{0, 1, 2, 3}}) all.push_back(corner);
    return all;
  }();
  return spots;
}

const std::vector<int64_t>& SoloTable::Values() {
  static const std::vector<int64_t> values = {5, 25, 100, 500, 1'000, 5'000, 25'000, 100'000};
  return values;
}

std::vector<int64_t> SoloTable::Exchanged(std::vector<int64_t> stack) {
  const auto& values = Values();
  std::vector<int64_t> counts;
  for (const int64_t value : values) counts.push_back(std::ranges::count(stack, value));
  bool isExchanged = false;
  for (size_t i = 0; i + 1 < values.size(); ++i) {
    const int64_t needed = values[i + 1] / values[i];
    if (counts[i] < needed) continue;
    isExchanged = true;
    counts[i + 1] += counts[i] / needed;
    counts[i] %= needed;
  }
  if (stack.size() <= High || !isExchanged) return stack;
  stack.clear();
  for (size_t i = values.size(); i-- > 0;) stack.insert(stack.end(), size_t(counts[i]), values[i]);
  return stack;
}

std::vector<int64_t> SoloTable::On(const Numbers& on) const {
  const auto found = m_stacks.find(on);
  return found == m_stacks.end() ? std::vector<int64_t>() : found->second;
}

int64_t SoloTable::Staked() const {
  int64_t sum = 0;
  for (const auto& [_, stack] : m_stacks) sum = std::accumulate(stack.begin(), stack.end(), sum);
  return sum;
}

bool SoloTable::Lay(const Numbers& on, int64_t value) {
  auto stack = On(on);
  const int64_t there = std::accumulate(stack.begin(), stack.end(), int64_t(0));
  if (value > m_chips || Staked() + value > MostInAll || there + value > MostOnSpot) return false;
  stack.push_back(value);
  m_stacks[on] = Exchanged(std::move(stack));
  m_chips -= value;
  return true;
}

bool SoloTable::TakeTop(const Numbers& on) {
  const auto found = m_stacks.find(on);
  if (found == m_stacks.end()) return false;
  m_chips += found->second.back();
  found->second.pop_back();
  if (found->second.empty()) m_stacks.erase(found);
  return true;
}

void SoloTable::Clear() {
  m_chips += Staked();
  m_stacks.clear();
}

bool SoloTable::Repeat() {
  Clear();
  const int64_t sum = std::accumulate(m_last.begin(), m_last.end(), int64_t(0),
                                      [](int64_t all, const Chip& chip) { return all + chip.Value; });
  if (m_chips < sum) return false;
  for (const auto& chip : m_last) Lay(chip.On, chip.Value);
  return true;
}

void SoloTable::Close() {
  if (m_stacks.empty()) {
    ++m_idleSpins;
    return;
  }
  m_idleSpins = 0;
  m_last.clear();
  for (const auto& [on, stack] : m_stacks)
    for (const int64_t value : stack) m_last.push_back({on, value});
}

SoloTable::Result SoloTable::Pay(int number) {
  Result result;
  for (const auto& [on, stack] : m_stacks)
    if (std::ranges::binary_search(on, number))
      result.Won += std::accumulate(stack.begin(), stack.end(), int64_t(0)) * (36 / int64_t(on.size()));
  result.Net = result.Won - Staked();
  m_chips += result.Won;
  return result;
}

}  // namespace roulette
