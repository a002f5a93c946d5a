#include "fuzz/reader.h"
#include "slots/machine/look.h"
#include "slots/machine/outcome.h"
#include "slots/platform/calls.h"

namespace {

// A look that was read can be asked for everything without a check.
const Reader machines("slot-machines", [](const std::string& bytes) {
  const auto look = slots::Look::Read(bytes);
  if (!look) return;
  look.Data.Pictures();
  for (const bool isFree : {false, true}) {
    std::vector<int32_t> cells(size_t(look.Data.CellCount(isFree)), 1);
    const auto result = slots::ResultOf(look.Data, isFree, cells);
    Demand(result.has_value(), "it doesn't take its own cells");
    for (int reel = 0; reel < look.Data.reelCount; ++reel) slots::PlaysAtStop(look.Data, *result, {}, reel);
    slots::PlaysAtFullStop(look.Data, *result);
    slots::CellsToHold(look.Data, *result);
  }
});

const Reader platform("slots-platform", [](const std::string& bytes) {
  ReadRecord<slots::GetSlotMachineInfo::Answer>(bytes);
  ReadRecord<slots::SpinSlot::Answer>(bytes);
});

}  // namespace
