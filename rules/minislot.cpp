/*
 * Draws three figures and pays by the first line of PayLines that fits them.
 */
#include "rules/minislot.h"

#include <algorithm>

namespace rules::minislot {

Figures Spin(Chance& chance) {
  Figures figures;
  for (int& figure : figures) figure = 1 + chance.Below(7);
  return figures;
}

int64_t Pays(const Figures& figures, int64_t bet) {
  for (const auto& line : PayLines)
    if (std::ranges::count(figures, line.Figure) == line.Count ||
        (line.Or && std::ranges::count(figures, line.Or) == line.Count))
      return bet * line.Hundredths / 100;
  return 0;
}

}  // namespace rules::minislot
