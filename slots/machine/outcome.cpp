#include "slots/machine/outcome.h"

#include <algorithm>
#include <cstdlib>

namespace slots {
namespace {

constexpr int Wild = 10;

int At(const Symbols& shown, const CellPlace& cell) { return shown[size_t(cell.Reel)][size_t(cell.Row)]; }

const SpinSlot::Answer::BuildUp* ToldOf(const std::vector<SpinSlot::Answer::BuildUp>& told, int reel) {
  return reel < int(told.size()) ? &told[size_t(reel)] : nullptr;
}

// Scatters and bonus symbols follow the same rule, each with numbers of its own.
struct Counted {
  bool MayHere = false;
  int Most = 0, Replays = 0;
};

template <class Visit>
void EachCell(const Symbols& shown, int fromReel, int toReel, Visit&& visit) {
  for (int reel = fromReel; reel <= toReel; ++reel)
    for (int row = 0; row < int(shown[size_t(reel)].size()); ++row) visit(CellPlace{reel, row});
}

}  // namespace

std::optional<Symbols> ResultOf(const Look& look, bool isFree, const std::vector<int32_t>& matrix) {
  if (int(matrix.size()) != look.CellCount(isFree)) return std::nullopt;
  Symbols result(static_cast<size_t>(look.reelCount));
  auto next = matrix.begin();
  for (int row = 0; row < look.MostRows(isFree); ++row)
    for (int reel = 0; reel < look.reelCount; ++reel)
      if (row < look.RowsOf(reel, isFree)) result[size_t(reel)].push_back(*next++);
  return result;
}

int CountOf(const Symbols& shown, int symbol, int beforeReel) {
  int count = 0;
  for (int reel = 0; reel < std::min(beforeReel, int(shown.size())); ++reel)
    count += int(std::ranges::count(shown[size_t(reel)], symbol));
  return count;
}

bool Has(const Symbols& shown, const CellPlace& cell) {
  return cell.Reel >= 0 && cell.Reel < int(shown.size()) && cell.Row >= 0 &&
         cell.Row < int(shown[size_t(cell.Reel)].size());
}

std::vector<int> Exchanged(std::vector<int> strip, const std::vector<SymbolsChangedEntry>& changes) {
  for (int& symbol : strip)
    for (const auto& change : changes)
      if (symbol == change.oldSymbol) symbol = change.newSymbol;
  return strip;
}

std::set<int> AwaitedReels(const Look& look, const Symbols& result,
                           const std::vector<SpinSlot::Answer::BuildUp>& told) {
  std::set<int> awaited;
  for (int reel = 0; reel < int(std::min(result.size(), told.size())); ++reel)
    if (told[size_t(reel)].DoWinChanceAnimation) awaited.insert(reel);
  const int before = look.buildUpClientBeforeReel;
  if (!look.buildUpClientSymbol.empty() && look.buildUpClientRequired >= 1 && before > 0 &&
      before < int(result.size()) &&
      CountOf(result, std::atoi(look.buildUpClientSymbol.c_str()), before) == look.buildUpClientRequired)
    awaited.insert(before);
  return awaited;
}

std::vector<CellPlay> PlaysAtStop(const Look& look, const Symbols& result,
                                  const std::vector<SpinSlot::Answer::BuildUp>& told, int reel) {
  std::vector<CellPlay> plays;
  const auto* here = ToldOf(told, reel);
  EachCell(result, reel, reel, [&](const CellPlace& cell) {
    const int symbol = At(result, cell);
    bool isHeard = true;
    for (const auto& animation : look.AnimationsOf(symbol)) {
      if (!animation.playAfterReelStops || (animation.requiresRow >= 0 && animation.requiresRow != cell.Row)) continue;
      const int count = CountOf(result, symbol, reel + 1);
      const double delay = animation.delay + animation.delayBetweenInstances * (count - 1);
      if (animation.scatter || animation.bonus) {
        const Counted rule =
            animation.bonus
                ? Counted{here && here->BonusSymbolCount > 0, animation.maxBonus, animation.replayPreviousBonus}
                : Counted{here && here->ScatterSymbolCount > 0, animation.maxScatter, animation.replayPreviousScatter};
        if (count < animation.requires_ || (rule.Most > 0 && count > rule.Most)) continue;
        if (rule.Replays >= 1 && count >= rule.Replays) {
          EachCell(result, 0, reel, [&](const CellPlace& each) {
            if (At(result, each) == symbol)
              plays.push_back({each, &animation, animation.bonus ? 0 : delay, isHeard && each.Reel == reel});
          });
        } else if (rule.MayHere) {
          plays.push_back({cell, &animation, delay, isHeard});
        } else {
          continue;
        }
      } else {
        // With those before it and the reels that still turn, there could be enough.
        const int seen = CountOf(result, symbol, reel) + 1, left = int(result.size()) - reel - 1;
        if (animation.playOnlyIfChanceOf >= 1 && seen + left < animation.playOnlyIfChanceOf) continue;
        plays.push_back({cell, &animation, delay, isHeard});
      }
      isHeard = false;
    }
  });
  return plays;
}

std::vector<CellPlay> PlaysAtFullStop(const Look& look, const Symbols& result) {
  std::vector<CellPlay> plays;
  double delay = 0;
  bool isFull = false;  // one at a time may fill the screen
  EachCell(result, 0, int(result.size()) - 1, [&](const CellPlace& cell) {
    for (const auto& animation : look.AnimationsOf(At(result, cell))) {
      if (!animation.playAfterFullStop || !MayPlay(animation, result, cell) || (animation.fullscreen && isFull))
        continue;
      isFull |= animation.fullscreen;
      plays.push_back({cell, &animation, delay, true});
      delay += animation.delayBetweenInstances;
    }
  });
  return plays;
}

bool MayPlay(const SlotAnimation& animation, const Symbols& result, const CellPlace& cell) {
  return Has(result, cell) && (animation.requiresRow < 0 || animation.requiresRow == cell.Row) &&
         CountOf(result, At(result, cell)) >= animation.requires_;
}

std::vector<Modifications> StepsOf(const Look& look, Modifications told) {
  for (auto& each : told)
    if (each.GroupId.empty()) each.GroupId = "missing";
  std::vector<Modifications> steps;
  if (look.expandVerticalThenHorizontal) {
    const auto isVertical = [](const auto& each) { return each.ModifiedSymbolColumn == each.WildSymbolColumn; };
    const auto across = std::ranges::stable_partition(told, isVertical);
    steps = {{told.begin(), across.begin()}, {across.begin(), told.end()}};
  } else if (look.expandByGroups) {
    std::ranges::stable_sort(told, {}, &SpinSlot::Answer::Modification::GroupId);
    for (const auto& each : told) {
      if (steps.empty() || steps.back().back().GroupId != each.GroupId) steps.emplace_back();
      steps.back().push_back(each);
    }
  } else {
    steps = {std::move(told)};
  }
  std::erase_if(steps, [](const Modifications& step) { return step.empty(); });
  // The nearest to the wild come last, over the others.
  for (auto& step : steps)
    std::ranges::stable_sort(step, {}, [](const auto& each) {
      return (each.WildSymbolColumn - each.ModifiedSymbolColumn) * 100 + each.WildSymbolRow - each.ModifiedSymbolRow;
    });
  return steps;
}

bool MayGrow(const Symbols& result, const SpinSlot::Answer::Expansion& block) {
  return Has(result, {block.column, block.row}) && block.width >= 3 && block.height >= 3;
}

int BlockWidth(const Symbols& shown, int symbol, int reel, int row, int rows) {
  int width = 0;
  for (; reel + width < int(shown.size()); ++width)
    for (int each = row; each < row + rows; ++each)
      if (const CellPlace cell{reel + width, each};
          Has(shown, cell) && At(shown, cell) != symbol && At(shown, cell) != Wild)
        return width;
  return width;
}

std::set<CellPlace> WithOtherHalves(const Look& look, const Symbols& shown, std::set<CellPlace> cells) {
  if (!look.animateCompositeSymbols) return cells;
  std::vector<CellPlace> open(cells.begin(), cells.end());
  const auto join = [&](const CellPlace& cell, const std::string& half) {
    if (Has(shown, cell) && std::to_string(At(shown, cell)) == half && cells.insert(cell).second) open.push_back(cell);
  };
  while (!open.empty()) {
    const CellPlace cell = open.back();
    open.pop_back();
    if (!Has(shown, cell)) continue;
    const std::string symbol = std::to_string(At(shown, cell));
    for (const auto& halves : look.compositeSymbols) {
      if (halves[0] == symbol) join({cell.Reel, cell.Row + 1}, halves[1]);
      if (halves[1] == symbol) join({cell.Reel, cell.Row - 1}, halves[0]);
    }
  }
  return cells;
}

std::vector<int64_t> PrizesOn(const SpinSlot::Answer::Wheel& wheel, int freeSpins) {
  auto prizes = wheel.AvailableValues;
  const int64_t won = prizes.at(size_t(wheel.SelectedIndex)), paid = wheel.WheelPrize ? wheel.WheelPrize : freeSpins;
  const int64_t times = won > 0 && paid > 0 && paid % won == 0 ? paid / won : std::max<int64_t>(1, wheel.BetMultiplier);
  for (auto& prize : prizes) prize *= times;
  if (paid > 0) prizes[size_t(wheel.SelectedIndex)] = paid;
  return prizes;
}

std::set<CellPlace> CellsToHold(const Look& look, const Symbols& result) {
  std::set<CellPlace> held;
  if (!look.showSlotLocks || result.empty()) return held;
  EachCell(result, 0, int(result.size()) - 1, [&](const CellPlace& cell) {
    if (std::ranges::any_of(look.AnimationsOf(At(result, cell)), &SlotAnimation::slotLock)) held.insert(cell);
  });
  return held;
}

std::set<int> HeldReels(const Look& look, const std::vector<SpinSlot::Answer::BuildUp>& told) {
  constexpr int32_t Held = 2;
  std::set<int> reels;
  for (int reel = 0; look.showReelLocks && reel < std::min(look.reelCount, int(told.size())); ++reel) {
    const auto& types = told[size_t(reel)].ReelSymbolTypes;
    if (types && std::ranges::all_of(*types, [](int32_t type) { return type == Held; })) reels.insert(reel);
  }
  return reels;
}

}  // namespace slots
