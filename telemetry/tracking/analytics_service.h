#pragma once
#include <google/protobuf/any.pb.h>
#include <quillongames/api/tracking/tracking.pb.h>
#include <quillongames/events/core/events.pb.h>

#include <deque>
#include <optional>
#include <vector>

#include "engine/app.h"
#include "engine/routine.h"

namespace telemetry {

// Sends each analytics message to the portal's own backend, in an envelope that tells who sends it from where.
// They arrive in the order in which they were tracked; one that the backend refuses is dropped. What comes before
// Init waits for it.
class AnalyticsService : public engine::Service {
 public:
  static constexpr const char* APP_ACCOUNT_FIELD = "veltrajuegos";
  static constexpr double LongestWait = 20;  // seconds that a message waits for the answer to the one before

  void Init();
  void Track(const google::protobuf::Message& message);

 private:
  using ClientEnvelope = quillongames::events::core::ClientEnvelope;
  engine::Routine Begin();
  void Send(const google::protobuf::Any& event);
  engine::Routine SendInOrder();
  engine::Routine GiveUpOn(engine::Reply<quillongames::api::tracking::TrackResponse> reply);

  bool m_isInitialized = false;
  bool m_isSending = false;
  std::vector<google::protobuf::Any> m_listPendingMessages;
  std::deque<ClientEnvelope> m_envelopes;  // on their way out
};

}  // namespace telemetry
