#include "telemetry/reporting/crash_module.h"

#include <vector>

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "engine/device.h"
#include "engine/doors/crash_reports.h"
#include "engine/packed.h"
#include "net/login_event.h"

namespace telemetry {
namespace {

#ifdef NDEBUG
constexpr const char* ReleaseState = "production";
#else
constexpr const char* ReleaseState = "development";
#endif

struct ReportingCrashConfig {
  struct Entry {
    std::string platform, key;
    FIELDS(platform, key)
  };
  std::vector<Entry> entries;
  FIELDS(entries)

  // Of the first entry for the platform; empty if there is none.
  std::string ApiKey(const std::string& platform) const {
    for (const auto& entry : entries)
      if (entry.platform == platform) return entry.key;
    return {};
  }
};

}  // namespace

ReportingServiceCrashModule::ReportingServiceCrashModule() {
  engine::Packed::Load("ReportingCrashConfig.json",
                       {this, [this](const engine::Result<std::string>& config) { Start(config); }});
}

void ReportingServiceCrashModule::Start(const engine::Result<std::string>& text) {
  auto& reporter = Get<engine::CrashReports>();
  ReportingCrashConfig config;
  if (!text || !core::FromJson(text.Data, config) || !reporter.HasPackedSettings()) return;
  const auto& facts = Get<engine::Device>().Facts();
  Get<core::F7nBus>().On<net::OnLoginEvent>(
      this, [&reporter](const net::OnLoginEvent& login) { reporter.SetUser(login.UserId, {}, login.Username); });
  Get<core::UiBus>().On<core::OnLobbyInitialized>(
      this, [&reporter](const core::OnLobbyInitialized&) { reporter.MarkLaunchCompleted(); });
  reporter.Start({facts.AppVersion, config.ApiKey("Android"), facts.Platform, ReleaseState});
}

}  // namespace telemetry
