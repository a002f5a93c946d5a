#include "fuzz/reader.h"
#include "slots/machine/look.h"
#include "slots/platform/calls.h"

namespace {

const Reader slots("slots-platform", [](const std::string& bytes) {
  ReadRecord<slots::GetSlotMachineInfo::Answer>(bytes);
  ReadRecord<slots::SpinSlot::Answer>(bytes);
  ReadRecord<slots::Look>(bytes);
});

}  // namespace
