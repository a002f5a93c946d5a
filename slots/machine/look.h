#pragma once
#include <map>
#include <string>

#include "core/described.h"
#include "slots/machine/reel.h"

namespace slots {

// How a machine looks and moves, as the file of its name in the bundle "config" tells. What that leaves out is as here.
struct Look {
  struct Speed : ReelSpeed {
    double waitUntilStop = 1, stopDelayBetweenReels = 0.25, delayBetweenReelsIncrement = 1.1;
    double stopDurationIncrement = 1.35, buildUpDuration = 1.5;
    FIELDS(spinStartDuration, spinStopDuration, spinSpeed, waitUntilStop, stopDelayBetweenReels,
           delayBetweenReelsIncrement, stopDurationIncrement, buildUpDuration)
  };
  std::string assetBundle;
  int32_t reelCount = 5, visibleSlots = 3;
  double slotWidth = 240, slotHeight = 190, slotSeparation = 16;
  std::map<std::string, std::string> symbols;  // pictures of the bundle, by the symbol's number
  Speed speedConfiguration;
  FIELDS(assetBundle, reelCount, visibleSlots, slotWidth, slotHeight, slotSeparation, symbols, speedConfiguration)

  bool CanTurn() const { return visibleSlots > 0 && speedConfiguration.spinSpeed > 0; }
};

}  // namespace slots
