#pragma once
#include "telemetry/tracking/tracking_client.h"
#include "telemetry/tracking/tracking_events.h"

namespace telemetry {

// Feeds the attribution SDK, and learns from it which advertisement brought the player: whether the install was
// paid for, and the link that the advertisement carried.
class TrackingClientAttribution : public ITrackingClient {
 public:
  static constexpr const char* AF_STATUS = "af_status";

  TrackingClientAttribution();

  void Init() override;
  void TrackEvent(const std::string& name, const TextPairs& parameters) override;
  // For an event that concerns only this company.
  void TrackEvent(TrackingEvents event, const TextPairs& parameters = {}) { TrackEvent(NameOf(event), parameters); }

 private:
  enum class AttributionDeepLinkType { ConversionData, AppOpenAttribution };
  void ConversionDataReceived(const std::string& json);
  void TrySaveDeepLink(const std::string& json, AttributionDeepLinkType type);
};

}  // namespace telemetry
