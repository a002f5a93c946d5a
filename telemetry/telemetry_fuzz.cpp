#include "engine/doors/attribution.h"
#include "fuzz/reader.h"
#include "telemetry/deeplinks/deep_link.h"
#include "telemetry/tracking/tracking_client_attribution.h"
#include "telemetry/tracking/tracking_config.h"

namespace {

const Reader trackingConfig("tracking-config", [](const std::string& bytes) {
  if (const auto config = telemetry::TrackingConfigAsset::Read(bytes))
    config->ClientsOf(telemetry::TrackingEvents::corvane_force_update_popup);
});

// The first line is what brought the link, the rest is the link.
const Reader deepLink("deep-link", [](const std::string& bytes) {
  const size_t end = std::min(bytes.find('\n'), bytes.size());
  const telemetry::DeepLink link(bytes.substr(0, end), bytes.substr(std::min(end + 1, bytes.size())));
  const std::string token = link.GetToken(), log = link.ToString();
  Demand(link == link, "a link leads elsewhere than itself");
  constexpr size_t Long = 12;  // a shorter one may well be a word of the link
  if (token.size() >= Long) Demand(log.find(token) == log.npos, "the log shows a link's token");
});

const Reader attribution("attribution", [](const std::string& bytes) {
  Get<telemetry::TrackingClientAttribution>();
  Get<engine::PlayAttribution>().Tell(engine::Attribution::Moment::ConversionData, bytes);
  Get<engine::PlayAttribution>().Tell(engine::Attribution::Moment::AppOpen, bytes);
});

}  // namespace
