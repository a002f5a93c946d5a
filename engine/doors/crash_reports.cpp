#include "engine/doors/crash_reports.h"

namespace engine {
namespace {
const Provides<CrashReports, PlayCrashReports> crashReports;
}

void PlayCrashReports::Start(const CrashReportOptions& options) {
  Record("Start",
         {{"version", options.AppVersion}, {"type", options.ApplicationType}, {"stage", options.ReleaseStage}});
}
void PlayCrashReports::SetUser(const std::string& id, const std::string& email, const std::string& name) {
  Record("SetUser", {{"id", id}, {"email", email}, {"name", name}});
}
void PlayCrashReports::MarkLaunchCompleted() { Record("MarkLaunchCompleted"); }
void PlayCrashReports::SetCustom(const std::string& key, const std::string& value) {
  Record("SetCustom", {{key, value}});
}

}  // namespace engine
