#pragma once
#include "engine/app.h"
#include "engine/result.h"

namespace telemetry {

// Starts the crash reporter with the packed ReportingCrashConfig.json and keeps it informed: who is signed in, and
// that the launch has come to its end. Without that file, or without the reporter's own, it is not started.
class ReportingServiceCrashModule : public engine::Service {
 public:
  ReportingServiceCrashModule();

 private:
  void Start(const engine::Result<std::string>& config);
};

}  // namespace telemetry
