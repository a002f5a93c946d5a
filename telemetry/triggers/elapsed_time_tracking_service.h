#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"

namespace telemetry {

// Measures how long the app keeps a player waiting: signing in, opening a game, and the stages of it. Start and
// finish are told as "load.started.…" and "load.finished.…". Does nothing until it is switched on.
class ElapsedTimeTrackingService : public engine::Service {
 public:
  void EnableTracking(bool enableTracking) { m_enableTracking = enableTracking; }

  void StartElapsedTime(const std::string& id);
  void FinishElapsedTime(const std::string& id);
  void ClearElapsedTime(std::string id);
  void StartElapsedTimeStage(const std::string& id, const std::string& stageId);
  void FinishElapsedTimeStage(const std::string& id, const std::string& stageId);

  // What is being timed, the first started first.
  const std::vector<std::string>& CurrentElapsedTimeIds() const { return m_ids; }

 private:
  struct ElapsedTimeStageData {
    std::string stageId;
    double elapsedSeconds = 0, initialSeconds = 0, finalSeconds = 0;
    FIELDS(stageId, elapsedSeconds, initialSeconds, finalSeconds)
  };
  struct ElapsedTimeData {
    double elapsedSeconds = 0;
    std::vector<ElapsedTimeStageData> listElapsedTimeStageData;
    FIELDS(elapsedSeconds, listElapsedTimeStageData)
  };
  struct Timing {
    std::optional<double> Start;
    std::map<std::string, double> StageStarts;
    std::vector<ElapsedTimeStageData> Stages;
  };

  bool m_enableTracking = false;
  std::vector<std::string> m_ids;
  std::map<std::string, Timing> m_timings;
};

}  // namespace telemetry
