#include "shell/toolkit/list/row_places.h"

#include <algorithm>
#include <cmath>

namespace shell {

void RowPlaces::Set(int count, const Measures& measures, const SizeOf& sizeOf) {
  m_count = std::max(0, count);
  m_measures = measures;
  m_measures.Size = std::max(1.0, measures.Size);
  m_ends.clear();
  if (!sizeOf) return;
  m_ends.reserve(size_t(m_count));
  double at = m_measures.Before;
  for (int row = 0; row < m_count; ++row) {
    const double size = sizeOf(row);
    m_ends.push_back(at += size > 0 ? size : m_measures.Size);
    at += m_measures.Spacing;
  }
}

double RowPlaces::Length() const { return (m_count ? End(m_count - 1) : m_measures.Before) + m_measures.After; }

double RowPlaces::Start(int row) const {
  if (m_ends.empty()) return m_measures.Before + row * (m_measures.Size + m_measures.Spacing);
  return row == 0 ? m_measures.Before : m_ends[size_t(row) - 1] + m_measures.Spacing;
}

double RowPlaces::Size(int row) const { return m_ends.empty() ? m_measures.Size : m_ends[size_t(row)] - Start(row); }

int RowPlaces::RowAt(double place) const {
  if (!m_ends.empty()) return int(std::upper_bound(m_ends.begin(), m_ends.end(), place) - m_ends.begin());
  const double step = m_measures.Size + m_measures.Spacing;
  const double row = std::floor((place - m_measures.Before + m_measures.Spacing) / step);
  return int(std::clamp(row, 0.0, double(m_count)));
}

}  // namespace shell
