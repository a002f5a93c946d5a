#include "localportal/klavion/told.h"

#include <algorithm>

namespace localportal::told {

using rules::slots::Grid, rules::slots::Machine, rules::slots::Outcome, rules::slots::Series;

Json Lines(const Machine& rules) {
  Json lines = Json::array();
  for (size_t line = 0; line < rules.Lines.size(); ++line) {
    Json cells = Json::array();
    for (size_t reel = 0; reel < rules.Lines[line].size(); ++reel)
      cells.push_back({{"Column", reel + 1}, {"Row", rules.Lines[line][reel] + 1}});
    lines.push_back({{"Ordinal", line + 1}, {"Coordinates", cells}});
  }
  return lines;
}

Json LineWins(const Machine& rules, const Outcome& outcome, int64_t lineBet) {
  constexpr int Line = 0, Cells = 1;  // kinds of wins
  Json wins = Json::array();
  for (const auto& line : outcome.Lines) {
    Json cells = Json::array();
    for (int reel = 0; reel < line.Length; ++reel)
      cells.push_back({{"Row", rules.Lines[size_t(line.Number) - 1][size_t(reel)]}, {"Reel", reel}});
    wins.push_back({{"LineID", line.Number},
                    {"WinningType", Line},
                    {"WinAmount", line.Pays * lineBet},
                    {"StreakCount", line.Length},
                    {"WinningSymbolsIndices", cells}});
  }
  if (!outcome.PearlsPay) return wins;
  Json pearls = Json::array();
  for (size_t reel = 0; reel < outcome.Shown.size(); ++reel)
    for (size_t row = 0; row < outcome.Shown[reel].size(); ++row)
      if (std::ranges::count(rules.Pearls, outcome.Shown[reel][row], &Machine::Pearl::Symbol))
        pearls.push_back({{"Row", row}, {"Reel", reel}});
  wins.push_back({{"LineID", 0},
                  {"WinningType", Cells},
                  {"WinAmount", outcome.PearlsPay * lineBet},
                  {"StreakCount", pearls.size()},
                  {"WinningSymbolsIndices", pearls}});
  return wins;
}

// Row by row. A reel with fewer rows is left out where it has none.
Json Matrix(const Grid& shown) {
  Json cells = Json::array();
  const size_t rows = std::ranges::max(shown, {}, &std::vector<int>::size).size();
  for (size_t row = 0; row < rows; ++row)
    for (const auto& reel : shown)
      if (row < reel.size()) cells.push_back(reel[row]);
  return cells;
}

// After two scatters the next reels may bring the third: they take longer. A reel full of pearls is held whole.
Json BuildUps(const Machine& rules, const Outcome& outcome, const Series& before) {
  constexpr int Usual = 1, Held = 2;
  Json reels = Json::array();
  int scatters = 0;
  for (size_t reel = 0; reel < outcome.Shown.size(); ++reel) {
    const auto count = [&](int symbol) { return symbol ? int(std::ranges::count(outcome.Shown[reel], symbol)) : 0; };
    const bool isHeld = before.IsFull(reel);
    reels.push_back({{"ReelIndex", reel},
                     {"WildSymbolCount", count(rules.Wild)},
                     {"ScatterSymbolCount", count(rules.Scatter)},
                     {"BonusSymbolCount", count(rules.Bonus)},
                     {"ReelSymbolTypes", std::vector<int>(outcome.Shown[reel].size(), isHeld ? Held : Usual)},
                     {"DoWinChanceAnimation", !isHeld && scatters >= 2}});
    scatters += count(rules.Scatter);
  }
  return reels;
}

Json Strips(const Machine& rules, const Series& series) {
  Json strips = Json::array();
  for (auto strip : rules.LayoutFor(series).Reels) {
    if (series.Left && rules.Changing) std::ranges::replace(strip, rules.Changing, series.Becomes);
    strips.push_back(strip);
  }
  return strips;
}

Json SymbolsChanged(const Machine& rules, const Series& series) {
  Json changed = Json::array();
  if (series.Left && rules.TurnsWild) changed.push_back({{"oldSymbol", rules.TurnsWild}, {"newSymbol", rules.Wild}});
  return changed;
}

Json SlotGrid(const Machine& rules, const Outcome& outcome, const Series& before, const Series& after) {
  Json copies = Json::array(), blocks = Json::array();
  for (const auto& copy : outcome.Copies)
    copies.push_back({{"GroupId", std::to_string(copy.Reel)},
                      {"ModifiedSymbolOrdinal", rules.Wild},
                      {"ModifiedSymbolColumn", copy.Reel},
                      {"ModifiedSymbolRow", copy.To},
                      {"WildSymbolOrdinal", rules.Wild},
                      {"WildSymbolColumn", copy.Reel},
                      {"WildSymbolRow", copy.From}});
  for (const auto& block : outcome.Blocks)
    blocks.push_back(
        {{"row", 0}, {"column", 0}, {"height", block.Height}, {"symbol", block.Symbol}, {"width", block.Width}});
  const auto becomes = [&](const Series& series) {
    Json changes = Json::array();
    if (series.Left && rules.Changing)
      changes.push_back({{"oldSymbol", rules.Changing}, {"newSymbol", series.Becomes}});
    return changes;
  };
  Json grid{{"ModifiedSymbols", copies},
            {"ExpandSymbolImages", blocks},
            {"SymbolsChanged", SymbolsChanged(rules, after)},
            {"ReelsChangedSymbols", becomes(before)},
            {"NextReelsChangedSymbols", becomes(after)}};
  if (!before.Left != !after.Left) {
    Json strips = Json::object();  // under names that say nothing
    for (const auto& strip : Strips(rules, after)) strips["Reel" + std::to_string(strips.size() + 1)] = strip;
    grid["NextSpinReelSetSymbols"] = strips;
  }
  return grid;
}

Json Wheel(const Outcome& outcome, int64_t stake) {
  return {{"AvailableValues", outcome.Wheel},
          {"SelectedIndex", outcome.Slice},
          {"BetMultiplier", stake},
          {"WheelPrize", outcome.Wheel[size_t(outcome.Slice)] * stake}};
}

// One that has just paid is told as it was then: full, and with what it has paid.
Json Jackpots(const Machine& rules, const rules::slots::Jackpots& jackpots, int collected,
              const std::vector<int64_t>& paid) {
  Json told = Json::array();
  for (size_t i = 0; i < rules.Jackpots.size(); ++i) {
    const auto& jackpot = rules.Jackpots[i];
    const auto& pot = jackpots.Pots[i];
    const int64_t released = paid.empty() ? 0 : paid[i];
    told.push_back({{"JackpotName", jackpot.Name},
                    {"JackpotCurrentCount", released ? jackpot.Collectables : pot.Collected},
                    {"JackpotRequiredcollectables", jackpot.Collectables},
                    {"JackpotCurrentReward", released ? released : pot.Pays()},
                    {"IsJackpotReleased", released > 0},
                    {"CollectablesWon", collected},
                    {"ResetAmount", pot.Pays()},
                    {"MinBet", jackpot.FromBet}});
  }
  return told;
}

}  // namespace localportal::told
