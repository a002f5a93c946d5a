#include "slots/machine/reel.h"

#include <algorithm>
#include <cmath>

namespace slots {
namespace {

constexpr double Never = 1e18;
constexpr double TooFar = 0.09, SecondsBack = 0.16;  // cells, and how long it takes to come back from there

}  // namespace

void Reel::Start(double now, const ReelSpeed& speed) {
  m_from = std::round(PlaceAt(now));  // it rests
  m_before = {int64_t(m_from), ShownAt(now)};
  m_start = now;
  m_gathered = speed.Gathering;
  m_speed = speed.Cells;
  m_slows = m_lands = m_rests = Never;
}

void Reel::Stop(double at, double seconds, std::vector<int> result) {
  at = std::max(at, m_start + m_gathered);
  if (m_slows < at) return;
  // It slows down evenly, over just as long as it takes to come to rest on a whole cell.
  const double place = Running(at);
  const double rest = std::max(std::ceil(place + m_speed * seconds / 2), std::ceil(place) + m_rows + 1);
  m_slows = at;
  m_lands = at + 2 * (rest + TooFar - place) / m_speed;
  m_rests = m_lands + SecondsBack;
  m_result = {int64_t(rest), std::move(result)};
}

void Reel::Show(std::vector<int> symbols) {
  m_rows = int(symbols.size());
  m_from = 0;
  m_start = m_slows = m_lands = m_rests = 0;
  m_before = {};
  m_result = {0, std::move(symbols)};
}

void Reel::Change(int row, int symbol) {
  if (m_result.Symbols.empty()) m_result = {int64_t(m_from), ShownAt(m_rests)};
  if (row >= 0 && row < int(m_result.Symbols.size())) m_result.Symbols[size_t(row)] = symbol;
}

// As if nobody ever stopped it.
double Reel::Running(double now) const {
  const double since = std::max(0.0, now - m_start);
  return m_from +
         (since < m_gathered ? m_speed * since * since / (2 * m_gathered) : m_speed * (since - m_gathered / 2));
}

double Reel::PlaceAt(double now) const {
  if (now >= m_rests) return double(m_result.From);
  if (now <= m_slows) return Running(now);
  if (now < m_lands) {
    const double since = now - m_slows, whole = m_lands - m_slows;
    return Running(m_slows) + m_speed * (since - since * since / (2 * whole));
  }
  const double back = (now - m_lands) / SecondsBack;
  return double(m_result.From) + TooFar * (1 - back * back * (3 - 2 * back));
}

int Reel::SymbolOn(int64_t cell) const {
  for (const Patch* patch : {&m_result, &m_before})
    if (cell >= patch->From && cell < patch->From + int64_t(patch->Symbols.size()))
      return patch->Symbols[size_t(patch->From + int64_t(patch->Symbols.size()) - 1 - cell)];
  const auto length = int64_t(m_strip.size());
  return m_strip[size_t(((-cell) % length + length) % length)];
}

std::vector<int> Reel::ShownAt(double now) const {
  const auto lowest = int64_t(std::floor(PlaceAt(now)));
  std::vector<int> shown;
  for (int row = m_rows - 1; row >= 0; --row) shown.push_back(SymbolOn(lowest + row));
  return shown;
}

}  // namespace slots
