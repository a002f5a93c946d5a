#pragma once
#include <vector>

#include "slots/machine/look.h"

namespace slots {

// Reels whose symbols fall: out of the window when a spin begins, and new ones from above when its outcome is known and
// the old ones are gone. Where each is at any moment follows from when that began.
class Fall {
 public:
  static constexpr double Height = 800;  // units from its place to where it is not seen

  explicit Fall(std::vector<int> rows) : m_rows(std::move(rows)) {}

  void SetRows(std::vector<int> rows) { m_rows = std::move(rows); }
  // `quicker` divides all times.
  void Out(double now, const Look::Speed& speed, double quicker);
  void In(double now, const Look::Speed& speed, double quicker);

  bool IsEmptyAt(double now) const { return m_isOut && now >= m_ends; }
  double RestsAt() const { return m_isOut ? 1e18 : m_ends; }
  // How far above its place a symbol is, in units; below it while it falls out.
  double AboveAt(int reel, int row, double now) const;
  double LandsAt(int reel, int row) const { return StartOf(reel, row) + m_duration; }

 private:
  void Begin(double now, const Look::Speed& speed, double quicker, double betweenReels);
  double StartOf(int reel, int row) const;

  std::vector<int> m_rows;
  bool m_isOut = false;
  double m_start = -1e18, m_duration = 0, m_between = 0, m_betweenReels = 0, m_ends = 0;
};

}  // namespace slots
