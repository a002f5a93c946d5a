#include "diagnostics/memory/low_memory_handler.h"

#include "diagnostics/memory/low_memory_warning.h"
#include "diagnostics/memory/memory_use.h"
#include "diagnostics/switches/quiet_scene.h"
#include "engine/device.h"
#include "engine/scenes.h"
#include "engine/system.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action.h"

namespace diagnostics {
namespace {

constexpr double StepOfCleanUp = 0.05, BeforeWarning = 1;

double RunningTime() { return engine::Loop::Current().RealTime(); }

}  // namespace

LowMemoryHandler::LowMemoryHandler() : m_timeToCoolDown(RunningTime() + InitCoolDownTime) {
  Get<engine::System>().OnLowMemory(this, [this] { OnLowMemory(); });
}

void LowMemoryHandler::OnLowMemory() {
  OnLowMemoryEventMeta meta{.SystemMemory = Get<engine::Device>().Facts().MemoryMegabytes,
                            .ManagedMemory = double(AllocatedMemory() / 1024) / 1024,
                            .AppRunningTime = RunningTime(),
                            .LowMemoryEventsCount = ++m_eventCount};
  for (const auto* scene : Get<engine::Scenes>().Loaded()) meta.OpenedScenes.push_back(scene->Name());
  const std::string json = core::ToJson(meta);
  qWarning("Low memory!!! Event count: %d Json Meta:\n%s", m_eventCount, json.c_str());
  auto& tracking = Get<telemetry::TrackingService>();
  tracking.TrackEvent(telemetry::Action("OnLowMemory", "OnLowMemory", telemetry::TriggerType::Automatic, json));
  tracking.TrackEvent(telemetry::TrackingEvents::corvane_low_memory);
  m_cleanUp = CleanUp();
  if (RunningTime() < m_timeToCoolDown) return;
  m_timeToCoolDown = RunningTime() + CoolDownTime;
  WaitAndShowWarning();
}

engine::Routine LowMemoryHandler::CleanUp() {
  co_await engine::RealSeconds(StepOfCleanUp);
  FreeUnusedResources();
  co_await engine::RealSeconds(StepOfCleanUp);
  ReturnFreedMemory();
}

engine::Routine LowMemoryHandler::WaitAndShowWarning() {
  co_await engine::RealSeconds(BeforeWarning);
  OpenQuietly(this, LowMemoryWarning::SceneName);
}

}  // namespace diagnostics
