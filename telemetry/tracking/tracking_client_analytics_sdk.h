#pragma once
#include "core/described.h"
#include "engine/reply.h"
#include "telemetry/tracking/tracking_client.h"

namespace telemetry {

// On the UI bus, when the analytics SDK has started (true) or failed to. The start-up may wait for it.
struct OnAnalyticsSdkInitialized {
  bool Result = false;
  FIELDS(Result)
};

// Feeds the app analytics SDK. What happens before the SDK has started is not told to it.
class TrackingClientAnalyticsSdk : public ITrackingClient {
 public:
  TrackingClientAnalyticsSdk();

  void Init() override;
  void TrackEvent(const std::string& name, const TextPairs& parameters) override;
  void TrackInstall() override;
  void TrackCurrentScreen(const std::string& screenName, const std::string& screenClass) override;

  bool IsInitialized() const { return m_state == State::Started; }

 private:
  enum class State { Stopped, Starting, Started };
  void Started(const engine::Result<engine::Nothing>& result);
  void TellUser();

  const TextPairs m_properties;  // the device as it was when the app started
  State m_state = State::Stopped;
  bool m_knowsUser = false;
};

}  // namespace telemetry
