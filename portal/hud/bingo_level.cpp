#include "portal/hud/bingo_level.h"

#include "core/event_bus.h"
#include "portal/events.h"
#include "telemetry/tracking/tracking_client_attribution.h"

namespace portal {

BingoLevel4EventLauncher::BingoLevel4EventLauncher() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnBingoUserDataReady>(this, [this](const OnBingoUserDataReady& event) { m_currentLevel = event.Level; });
  bus.On<OnExperienceUpdated>(this, [this](const OnExperienceUpdated& event) {
    if (std::exchange(m_currentLevel, event.Level) != 4 && event.Level == 4)
      Get<telemetry::TrackingClientAttribution>().TrackEvent(telemetry::TrackingEvents::bingo_level_4);
  });
}

}  // namespace portal
