#pragma once
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"

namespace engine {

struct CrashReportOptions {
  std::string AppVersion, Key, ApplicationType, ReleaseStage;
};

// The service that collects crashes and errors.
class CrashReports : public Service {
 public:
  virtual bool HasPackedSettings() const = 0;  // without them it is not started
  virtual void Start(const CrashReportOptions& options) = 0;
  virtual void SetUser(const std::string& id, const std::string& email, const std::string& name) = 0;
  virtual void MarkLaunchCompleted() = 0;
  virtual void SetCustom(const std::string& key, const std::string& value) = 0;
};

class PlayCrashReports : public CrashReports, public Recorder {
 public:
  bool HasPackedSettings() const override { return IsPacked; }
  void Start(const CrashReportOptions& options) override;
  void SetUser(const std::string& id, const std::string& email, const std::string& name) override;
  void MarkLaunchCompleted() override;
  void SetCustom(const std::string& key, const std::string& value) override;

  bool IsPacked = true;
};

}  // namespace engine
