#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "engine/latest.h"

namespace diagnostics {

// What is told of the app when the device runs short of memory.
struct OnLowMemoryEventMeta {
  std::vector<std::string> OpenedScenes;
  int SystemMemory = 0;       // megabytes
  double ManagedMemory = 0;   // what the app's objects take, in megabytes
  double AppRunningTime = 0;  // seconds
  int LowMemoryEventsCount = 0;
  FIELDS(OpenedScenes, SystemMemory, ManagedMemory, AppRunningTime, LowMemoryEventsCount)
};

// Gives back what can be made again when the device runs short of memory, tells the statistics, and warns the player
// now and then.
class LowMemoryHandler : public engine::Service {
 public:
  static constexpr double InitCoolDownTime = 90;  // seconds since the start in which nobody is warned
  static constexpr double CoolDownTime = 300;     // from one warning to the next

  LowMemoryHandler();

 private:
  void OnLowMemory();
  engine::Routine CleanUp();
  engine::Routine WaitAndShowWarning();

  engine::Latest m_cleanUp;
  int m_eventCount = 0;
  double m_timeToCoolDown;
};

}  // namespace diagnostics
