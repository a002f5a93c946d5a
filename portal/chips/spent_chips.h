#pragma once
#include <cstdint>

#include "engine/app.h"

namespace portal {

// Adds up the chips that the player parts with, at all devices. The statistics hear of each milestone once.
class SpentChips : public engine::Service {
 public:
  // What was won counts against it, so the sum may go down.
  void Add(int64_t chips);

 private:
  void TellMilestones(int64_t total) const;
};

}  // namespace portal
