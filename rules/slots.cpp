#include "rules/slots.h"

#include <algorithm>
#include <numeric>

namespace rules::slots {
namespace {

int PaidFor(const std::vector<int>& pays, int count) {
  return count < 1 || pays.empty() ? 0 : pays[size_t(std::min(count, int(pays.size())) - 1)];
}

int CountIn(const Grid& shown, int symbol) {
  int count = 0;
  for (const auto& reel : shown) count += int(std::ranges::count(reel, symbol));
  return symbol ? count : 0;
}

Outcome::Block BlockIn(const Grid& seen, int wild) {
  Outcome::Block block;
  for (const auto& reel : seen) {
    for (const int cell : reel) {
      if (cell == wild || cell == block.Symbol) continue;
      if (block.Symbol) return block;
      block.Symbol = cell;
    }
    ++block.Width;
    block.Height = int(reel.size());
  }
  return block;
}

}  // namespace

bool Series::IsFull(size_t reel) const { return reel < Held.size() && !std::ranges::count(Held[reel], 0); }

int Machine::Meaning(int symbol, bool isFree) const {
  if (isFree && symbol == TurnsWild) return Wild;
  const auto worth = CountsAs.find(symbol);
  return worth == CountsAs.end() ? symbol : worth->second;
}

Outcome Machine::Spin(Chance& chance) const {
  Series none;
  return Spin(chance, none);
}

Outcome Machine::Spin(Chance& chance, Series& series) const {
  const bool isFree = series.Left > 0;
  const Layout& layout = LayoutFor(series);
  Outcome outcome;
  for (size_t reel = 0; reel < layout.Reels.size(); ++reel) {
    const auto& strip = layout.Reels[reel];
    const auto stop = size_t(chance.Below(int(strip.size())));
    auto& shown = outcome.Shown.emplace_back();
    for (size_t row = 0; row < size_t(layout.Rows[reel]); ++row) {
      const int symbol = strip[(stop + row) % strip.size()];
      shown.push_back(isFree && symbol == Changing ? series.Becomes : symbol);
    }
  }
  if (isFree) Hold(outcome, series, chance);

  Grid seen = outcome.Shown;
  for (size_t reel = 0; reel < seen.size(); ++reel) {
    auto& cells = seen[reel];
    const auto wild = std::ranges::find(cells, Wild);
    if (Spreads && wild != cells.end()) {
      const auto from = int(wild - cells.begin());
      for (int row = 0; row < int(cells.size()); ++row)
        if (cells[size_t(row)] != Wild) outcome.Copies.push_back({int(reel), from, row});
      std::ranges::fill(cells, Wild);
    }
    for (int& cell : cells) cell = Meaning(cell, isFree);
  }
  for (size_t line = 0; line < Lines.size(); ++line)
    if (const auto win = WinOn(seen, line); win.Pays) {
      outcome.Lines.push_back(win);
      outcome.Pays += win.Pays;
    }
  if (isFree && Grows)
    if (const auto block = BlockIn(seen, Wild); block.Width >= 3 && LinePays.contains(block.Symbol))
      outcome.Blocks.push_back(block);

  if (!isFree) outcome.Collected = CountIn(outcome.Shown, Collects);
  outcome.Scatters = CountIn(outcome.Shown, Scatter);
  outcome.FreeSpins = PaidFor(FreeSpins, outcome.Scatters);
  if (outcome.FreeSpins && MoreFreeSpins) outcome.FreeSpins += chance.Below(MoreFreeSpins + 1);
  outcome.IsBonusWon = BonusFrom > 0 && CountIn(outcome.Shown, Bonus) >= BonusFrom;
  if (outcome.IsBonusWon && !Wheel.empty()) {
    outcome.Wheel = Wheel;
    if (Golden.Slice >= 0 && !chance.Below(Golden.OneIn)) outcome.Wheel[size_t(Golden.Slice)] = Golden.Pays;
    outcome.Slice = chance.Below(int(Wheel.size()));
    outcome.Pays += int64_t(outcome.Wheel[size_t(outcome.Slice)]) * int64_t(Lines.size());
  }

  if (!isFree) {
    if (outcome.FreeSpins) series = Begin(outcome.FreeSpins, chance);
    return outcome;
  }
  ++series.Played;
  series.Left += outcome.FreeSpins - 1;
  if (!series.Left) {
    for (const Pearl& pearl : Pearls) outcome.PearlsPay += pearl.Pays * CountIn(outcome.Shown, pearl.Symbol);
    outcome.Pays += outcome.PearlsPay;
  }
  return outcome;
}

Series Machine::Begin(int64_t freeSpins, Chance& chance) const {
  Series series;
  series.Left = freeSpins;
  if (Changing) series.Becomes = chance.OneOf(ChangesTo);
  if (!Pearls.empty())
    for (const int rows : Free.Rows) series.Held.emplace_back(size_t(rows));
  return series;
}

// Pearls stay where they once were. Of what worth a new one is, chance says.
void Machine::Hold(Outcome& outcome, Series& series, Chance& chance) const {
  for (size_t reel = 0; reel < series.Held.size(); ++reel)
    for (size_t row = 0; row < series.Held[reel].size(); ++row) {
      int32_t& held = series.Held[reel][row];
      int& shown = outcome.Shown[reel][row];
      if (!held && std::ranges::find(Pearls, shown, &Pearl::Symbol) != Pearls.end()) {
        int which = chance.Below(std::accumulate(Pearls.begin(), Pearls.end(), 0,
                                                 [](int sum, const Pearl& one) { return sum + one.Often; }));
        auto pearl = Pearls.begin();
        while (which >= pearl->Often) which -= (pearl++)->Often;
        held = pearl->Symbol;
      }
      if (held) shown = held;
    }
}

// Wilds count as the symbol that follows them or, alone, as the one that pays most.
Outcome::Line Machine::WinOn(const Grid& seen, size_t line) const {
  int symbol = 0, length = 0, wilds = 0;
  for (size_t reel = 0; reel < seen.size(); ++reel, ++length) {
    const int cell = seen[reel][size_t(Lines[line][reel])];
    if (cell == Wild) {
      wilds += !symbol;
      continue;
    }
    if (!symbol) symbol = cell;
    if (cell != symbol) break;
  }
  Outcome::Line win{int(line) + 1, length, 0};
  if (const auto pays = LinePays.find(symbol); pays != LinePays.end()) win.Pays = PaidFor(pays->second, length);
  if (wilds)
    for (const auto& [_, pays] : LinePays)
      if (const int alone = PaidFor(pays, wilds); alone > win.Pays) win = {win.Number, wilds, alone};
  return win;
}

}  // namespace rules::slots
