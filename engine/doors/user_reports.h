#pragma once
#include <functional>
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"

namespace engine {

// What a tester reports about the app.
struct UserReport {
  std::string Summary;
  TextPairs Dimensions, Fields;
  std::string Picture;  // of the screen, as PNG
  std::string Log;
};

// The service of another company that collects such reports.
class UserReports : public Service {
 public:
  virtual std::string ProjectId() const = 0;  // empty if it knows nothing of this app
  virtual void Send(const UserReport& report, Reply<Nothing> reply) = 0;
};

// Sends them as JSON to the address of the setting "report-service", for the project of the setting "report-project".
class PlayUserReports : public UserReports {
 public:
  std::string ProjectId() const override;
  void Send(const UserReport& report, Reply<Nothing> reply) override;
};

}  // namespace engine
