/*
 * Times named waits and the stages inside them. A start is noted under its id and told through
 * ActionTriggersTracker; the finish works out the seconds, packs them with the finished stages as
 * JSON into the action's meta, hands it to AnalyticsService and drops the entry. A stage must
 * therefore finish before its id does to be told.
 */
#include "telemetry/triggers/elapsed_time_tracking_service.h"

#include <QtCore/QDebug>
#include <algorithm>

#include "engine/loop.h"
#include "telemetry/tracking/analytics_service.h"
#include "telemetry/triggers/action.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace telemetry {
namespace {

void Warn(const char* operation, const std::string& id, const char* what) {
  qWarning("[ElapsedTimeTrackingService] %s: id=%s %s", operation, id.c_str(), what);
}
void Warn(const char* operation, const std::string& id, const std::string& stageId, const char* what) {
  qWarning("[ElapsedTimeTrackingService] %s: id=%s, stageId=%s %s", operation, id.c_str(), stageId.c_str(), what);
}

double Now() { return engine::Loop::Current().RealTime(); }

}  // namespace

void ElapsedTimeTrackingService::StartElapsedTime(const std::string& id) {
  if (!m_enableTracking) return;
  // An id started again keeps its place in the list and its stages; only its start time is
  // renewed.
  if (std::find(m_ids.begin(), m_ids.end(), id) == m_ids.end()) m_ids.push_back(id);
  auto& start = m_timings[id].Start;
  if (start) Warn("StartElapsedTime", id, "already exists an entry in dictionary with this id");
  start = Now();
  Get<ActionTriggersTracker>().TrackTriggerWithAutoSource("load.started." + id, TriggerType::Automatic);
}

void ElapsedTimeTrackingService::FinishElapsedTime(const std::string& id) {
  if (!m_enableTracking) return;
  const auto timing = m_timings.find(id);
  // A stage started by itself creates an entry without a start, so finding the entry isn't enough.
  if (timing == m_timings.end() || !timing->second.Start)
    return Warn("FinishElapsedTime", id, "doesn't have a start entry in dictionary");
  const ElapsedTimeData data{Now() - *timing->second.Start, timing->second.Stages};
  Get<AnalyticsService>().Track(Action({}, "load.finished." + id, TriggerType::Automatic, CutMeta(core::ToJson(data))));
  ClearElapsedTime(id);
}

// Taken by value: a reference into CurrentElapsedTimeIds() would change under the erasing below.
void ElapsedTimeTrackingService::ClearElapsedTime(std::string id) {
  if (!m_enableTracking) return;
  m_timings.erase(id);
  std::erase(m_ids, id);
}

void ElapsedTimeTrackingService::StartElapsedTimeStage(const std::string& id, const std::string& stageId) {
  if (!m_enableTracking) return;
  // False means that the stage was running already; its new time has replaced the old one.
  if (!m_timings[id].StageStarts.insert_or_assign(stageId, Now()).second)
    Warn("StartElapsedTimeStage", id, stageId, "already exists an entry in dictionary");
}

void ElapsedTimeTrackingService::FinishElapsedTimeStage(const std::string& id, const std::string& stageId) {
  if (!m_enableTracking) return;
  auto& timing = m_timings[id];
  // Taking the start out lets the stage be started again, and a second finish finds nothing.
  const auto stage = timing.StageStarts.extract(stageId);
  if (!stage) return Warn("FinishElapsedTimeStage", id, stageId, "doesn't have an entry in dictionary");
  // A repeated stage only gets a warning; it is still added, next to the earlier one.
  if (std::any_of(timing.Stages.begin(), timing.Stages.end(),
                  [&](const auto& known) { return known.stageId == stageId; }))
    Warn("FinishElapsedTimeStage", id, stageId, "already has a stage defined with this id");
  const double now = Now();
  const double began = stage.mapped();
  // With a start at 10, a stage from 12 to 13 gives 1 elapsed, 2 initial and 3 final; without a
  // start the last two are 0.
  const auto sinceStart = [&](double time) { return timing.Start ? time - *timing.Start : 0; };
  timing.Stages.push_back({stageId, now - began, sinceStart(began), sinceStart(now)});
}

}  // namespace telemetry
