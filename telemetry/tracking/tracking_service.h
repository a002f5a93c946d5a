#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/app.h"
#include "net/introduction.h"
#include "telemetry/tracking/tracking_client.h"
#include "telemetry/tracking/tracking_config.h"
#include "telemetry/tracking/tracking_events.h"

namespace google::protobuf {
class Message;
}

namespace telemetry {

// The one entry for all that is told to analytics. Named events go to the companies that the packed
// configuration names; messages and actions go to the portal's own backend. Before Init all is dropped.
class TrackingService : public engine::Service {
 public:
  TrackingService();

  // Asks for the advertising id, then starts the clients. Once, at the app's start.
  void Init();
  bool IsInit() const { return m_isInit; }

  void TrackEvent(TrackingEvents event, const TextPairs& parameters = {});
  void TrackEvent(const google::protobuf::Message& message);
  void TrackTrigger(const std::string& actionName, const std::string& source, TriggerType type,
                    const std::string& meta = {});
  void TrackInstall();
  void TrackCurrentScreen(const std::string& screenName, const std::string& screenClass);

  // What advertisers know this device by; empty if it is not to be had.
  const std::string& AdId() const { return m_advertising.Id; }
  // Whether the device gave an id; not what the player chose in its settings.
  bool AdTrackingEnabled() const { return m_advertising.IsTracked; }

 private:
  void InitTrackingClients();

  std::optional<TrackingConfigAsset> m_config;
  std::vector<std::pair<TrackingType, ITrackingClient*>> m_trackingClients;
  net::Advertising m_advertising;
  bool m_isInit = false;
};

}  // namespace telemetry
