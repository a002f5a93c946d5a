#include "rules/slots.h"

#include <algorithm>
#include <numeric>

namespace rules::slots {
namespace {

int PaidFor(const std::vector<int>& pays, int count) {
  return count < 1 || pays.empty() ? 0 : pays[size_t(std::min(count, int(pays.size())) - 1)];
}

int CountIn(const std::vector<std::vector<int>>& shown, int symbol) {
  int count = 0;
  for (const auto& reel : shown) count += int(std::ranges::count(reel, symbol));
  return symbol ? count : 0;
}

Outcome::Line WinOn(const Machine& machine, const std::vector<std::vector<int>>& shown, size_t line) {
  int symbol = 0, length = 0;
  for (size_t reel = 0; reel < shown.size(); ++reel, ++length) {
    const int cell = shown[reel][size_t(machine.Lines[line][reel])];
    if (cell == machine.Wild) continue;
    if (!symbol) symbol = cell;
    if (cell != symbol) break;
  }
  const auto pays = machine.LinePays.find(symbol);
  return {int(line) + 1, length, pays == machine.LinePays.end() ? 0 : PaidFor(pays->second, length)};
}

// How likely each number of these symbols is, over all reels together.
std::vector<double> ChancesOf(const Machine& machine, int symbol) {
  std::vector<double> all{1};
  for (const auto& strip : machine.Reels) {
    std::vector<double> here(size_t(machine.Rows) + 1);
    for (size_t stop = 0; stop < strip.size(); ++stop) {
      size_t count = 0;
      for (int row = 0; row < machine.Rows; ++row) count += strip[(stop + size_t(row)) % strip.size()] == symbol;
      here[count] += 1.0 / double(strip.size());
    }
    std::vector<double> together(all.size() + here.size() - 1);
    for (size_t i = 0; i < all.size(); ++i)
      for (size_t k = 0; k < here.size(); ++k) together[i + k] += all[i] * here[k];
    all = std::move(together);
  }
  return all;
}

}  // namespace

Outcome Machine::Spin(Chance& chance) const {
  std::vector<int> stops;
  for (const auto& strip : Reels) stops.push_back(chance.Below(int(strip.size())));
  return At(stops, Wheel.empty() ? -1 : chance.Below(int(Wheel.size())));
}

Outcome Machine::At(const std::vector<int>& stops, int slice) const {
  Outcome outcome;
  for (size_t reel = 0; reel < Reels.size(); ++reel) {
    auto& shown = outcome.Shown.emplace_back();
    for (int row = 0; row < Rows; ++row) shown.push_back(Reels[reel][size_t(stops[reel] + row) % Reels[reel].size()]);
  }
  for (size_t line = 0; line < Lines.size(); ++line)
    if (const auto win = WinOn(*this, outcome.Shown, line); win.Pays) {
      outcome.Lines.push_back(win);
      outcome.Pays += win.Pays;
    }
  outcome.Scatters = CountIn(outcome.Shown, Scatter);
  outcome.FreeSpins = PaidFor(FreeSpins, outcome.Scatters);
  if (slice >= 0 && BonusFrom > 0 && CountIn(outcome.Shown, Bonus) >= BonusFrom) {
    outcome.Slice = slice;
    outcome.Pays += int64_t(Wheel[size_t(slice)]) * int64_t(Lines.size());
  }
  return outcome;
}

// Each cell of a line shows each cell of its strip equally often, so all lines pay alike.
double Machine::PaysBack() const {
  double line = 0;
  for (const auto& [symbol, pays] : LinePays) {
    double alike = 1, wild = 1;  // so far from the left
    for (size_t reel = 0; reel < Reels.size(); ++reel) {
      const auto share = [&strip = Reels[reel]](int of) {
        return double(std::ranges::count(strip, of)) / double(strip.size());
      };
      const double fits = share(symbol) + share(Wild);
      line += (alike - wild) * (1 - fits) * PaidFor(pays, int(reel));
      alike *= fits;
      wild *= share(Wild);
    }
    line += (alike - wild) * PaidFor(pays, int(Reels.size()));
  }
  double wheel = 0, again = 0;
  const auto bonuses = ChancesOf(*this, Bonus), scatters = ChancesOf(*this, Scatter);
  for (size_t count = 0; count < bonuses.size(); ++count)
    if (BonusFrom > 0 && int(count) >= BonusFrom)
      wheel += bonuses[count] * std::accumulate(Wheel.begin(), Wheel.end(), 0.0) / double(Wheel.size());
  for (size_t count = 0; count < scatters.size(); ++count) again += scatters[count] * PaidFor(FreeSpins, int(count));
  return (line + wheel) / (1 - again);  // free spins win free spins
}

}  // namespace rules::slots
