#pragma once
#include <algorithm>
#include <string>

#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace slots {

// While the portal times how long the slots take to open, it hears of each stage of it.
class CurrentTracking : public engine::Service {
 public:
  void Begin() {
    const auto& timed = Get<telemetry::ElapsedTimeTrackingService>().CurrentElapsedTimeIds();
    TRACKING_ID = timed.empty() ? std::string() : timed.front();
  }
  void End() { TRACKING_ID.clear(); }

  // As long as it lives.
  class Stage {
   public:
    explicit Stage(std::string name) : m_id(engine::App::Current().Get<CurrentTracking>().TRACKING_ID), m_name(name) {
      if (IsTimed()) Times().StartElapsedTimeStage(m_id, m_name);
    }
    ~Stage() {
      if (engine::App::IsRunning() && IsTimed()) Times().FinishElapsedTimeStage(m_id, m_name);
    }
    Stage(const Stage&) = delete;

   private:
    static telemetry::ElapsedTimeTrackingService& Times() {
      return engine::App::Current().Get<telemetry::ElapsedTimeTrackingService>();
    }
    bool IsTimed() const { return std::ranges::count(Times().CurrentElapsedTimeIds(), m_id) > 0; }

    const std::string m_id, m_name;
  };

 private:
  std::string TRACKING_ID;
};

}  // namespace slots
