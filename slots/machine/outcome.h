#pragma once
#include <optional>
#include <set>
#include <utility>
#include <vector>

#include "slots/machine/look.h"
#include "slots/platform/calls.h"

// What a spin's answer means for the cells, without a screen. The portal has decided; here is only what is to be seen.
namespace slots {

using Symbols = std::vector<std::vector<int>>;  // by reel, from above

struct CellPlace {
  int Reel = 0, Row = 0;
  auto operator<=>(const CellPlace&) const = default;
};

// The platform tells row by row, and leaves out what short reels don't have. None if it doesn't fit.
std::optional<Symbols> ResultOf(const Look& look, bool isFree, const std::vector<int32_t>& matrix);
int CountOf(const Symbols& shown, int symbol, int beforeReel = 100);
bool Has(const Symbols& shown, const CellPlace& cell);

// A strip with symbols that stand for others now.
std::vector<int> Exchanged(std::vector<int> strip, const std::vector<SymbolsChangedEntry>& changes);

// The reels that may still complete something: they stop later, and glow.
std::set<int> AwaitedReels(const Look& look, const Symbols& result, const std::vector<SpinSlot::Answer::BuildUp>& told);

// What a cell is to play, and when.
struct CellPlay {
  CellPlace Cell;
  const SlotAnimation* Animation = nullptr;
  double Delay = 0;
  bool IsHeard = true;
  bool operator==(const CellPlay&) const = default;
};
// As a reel comes to rest: scatters that count, symbols that may still be enough.
std::vector<CellPlay> PlaysAtStop(const Look& look, const Symbols& result,
                                  const std::vector<SpinSlot::Answer::BuildUp>& told, int reel);
// When all of them rest.
std::vector<CellPlay> PlaysAtFullStop(const Look& look, const Symbols& result);
// Whether an animation has its conditions here: enough of its symbol, and the right row.
bool MayPlay(const SlotAnimation& animation, const Symbols& result, const CellPlace& cell);

// What wilds change, in the steps in which it is shown: by columns and then rows, or group after group.
using Modifications = std::vector<SpinSlot::Answer::Modification>;
std::vector<Modifications> StepsOf(const Look& look, Modifications told);

// Whether a block can grow into one symbol: it lies on the reels, and is large enough.
bool MayGrow(const Symbols& result, const SpinSlot::Answer::Expansion& block);
// How many reels from this one on show nothing but this symbol, or the wild, in so many rows.
int BlockWidth(const Symbols& shown, int symbol, int reel, int row = 0, int rows = 3);

// The other halves of symbols that are drawn over two cells: they win together.
std::set<CellPlace> WithOtherHalves(const Look& look, const Symbols& shown, std::set<CellPlace> cells);

// What lies on a wheel's slices, as the player will get it: the one that wins is what the platform pays, or how many
// free spins it gives instead.
std::vector<int64_t> PrizesOn(const SpinSlot::Answer::Wheel& wheel, int freeSpins);

// Cells that stay in their places for the rest of a series.
std::set<CellPlace> CellsToHold(const Look& look, const Symbols& result);
// Reels that are held whole, as the platform tells.
std::set<int> HeldReels(const Look& look, const std::vector<SpinSlot::Answer::BuildUp>& told);

}  // namespace slots
