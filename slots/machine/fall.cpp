#include "slots/machine/fall.h"

#include <algorithm>

namespace slots {

void Fall::Out(double now, const Look::Speed& speed, double quicker) {
  m_isOut = true;
  Begin(now, speed, quicker, 0);
}

void Fall::In(double now, const Look::Speed& speed, double quicker) {
  m_isOut = false;
  Begin(now, speed, quicker, speed.symbolReelEntryDelay);
}

void Fall::Begin(double now, const Look::Speed& speed, double quicker, double betweenReels) {
  m_start = now;
  m_duration = speed.symbolFallDuration / quicker;
  m_between = speed.symbolFallDelay / quicker;
  m_betweenReels = betweenReels / quicker;
  m_ends = LandsAt(int(m_rows.size()) - 1, 0);
}

// The lowest of each reel first, one reel after the other.
double Fall::StartOf(int reel, int row) const {
  int before = m_rows[size_t(reel)] - 1 - row;
  for (int each = 0; each < reel; ++each) before += m_rows[size_t(each)];
  return m_start + before * m_between + reel * m_betweenReels;
}

double Fall::AboveAt(int reel, int row, double now) const {
  const double part = m_duration > 0 ? std::clamp((now - StartOf(reel, row)) / m_duration, 0.0, 1.0) : 1;
  const double fallen = Height * part * part;
  return m_isOut ? -fallen : Height - fallen;
}

}  // namespace slots
