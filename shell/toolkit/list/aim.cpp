/*
 * Compares the rows before and after a change to decide whether a touch counts.
 */
#include "shell/toolkit/list/aim.h"

#include "engine/loop.h"

namespace shell {

void Aim::Follow(std::vector<std::string> rows) {
  if (rows == m_rows) return;
  // During a run of quick changes the rows from before the first one are kept, since the finger
  // may have aimed at those.
  if (!HasJustChanged()) m_before = std::move(m_rows);
  m_rows = std::move(rows);
  m_changedAt = engine::Loop::Current().RealTime();
}

bool Aim::Hits(int row) const {
  // A negative row becomes a huge number and fails the check of the size.
  const auto at = size_t(row);
  return at < m_rows.size() && (!HasJustChanged() || (at < m_before.size() && m_before[at] == m_rows[at]));
}

bool Aim::HasJustChanged() const {
  constexpr double SecondsToAim = 0.4;
  return engine::Loop::Current().RealTime() - m_changedAt < SecondsToAim;
}

}  // namespace shell
