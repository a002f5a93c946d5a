#include "telemetry/tracking/analytics_service.h"

#include <QtCore/QDebug>

#include "engine/secrets.h"
#include "net/network.h"
#include "quillongames/api/tracking/tracking.rpc.h"
#include "telemetry/tracking/envelope.h"

namespace telemetry {

using quillongames::api::tracking::TrackRequest;
using quillongames::api::tracking::TrackResponse;

void AnalyticsService::Init() {
  qWarning("[AnalyticsService] Initialized !!");
  if (!m_isInitialized) Begin();
}

engine::Routine AnalyticsService::Begin() {
  auto& secrets = Get<engine::Secrets>();
  if (!secrets.IsReady()) co_await secrets.Ready();  // they hold the device's id
  m_isInitialized = true;
  for (const auto& event : std::exchange(m_listPendingMessages, {})) Send(event);
}

void AnalyticsService::Track(const google::protobuf::Message& message) {
  google::protobuf::Any event;
  event.PackFrom(message);
  if (m_isInitialized)
    Send(event);
  else
    m_listPendingMessages.push_back(std::move(event));
}

void AnalyticsService::Send(const google::protobuf::Any& event) {
  m_envelopes.push_back(EnvelopeOf(event));
  if (!m_isSending) SendInOrder();
}

engine::Routine AnalyticsService::SendInOrder() {
  m_isSending = true;
  // One at a time: calls that run at once may overtake each other, above all while the line is being opened.
  // One that the backend never answers holds up the others only for a while.
  while (!m_envelopes.empty()) {
    TrackRequest request;
    *request.mutable_envelope() = std::move(m_envelopes.front());
    m_envelopes.pop_front();
    std::optional<engine::Routine> patience;
    const auto answer = co_await engine::Answer<TrackResponse>([&](engine::Reply<TrackResponse> reply) {
      patience = GiveUpOn(reply);
      Get<net::Network>().Call<rpc::Tracking::Track>(request, net::Metadata::Session(), std::move(reply),
                                                     {.Tries = net::Retry::WithPause()});
    });
    patience->Stop();
    if (!answer) qWarning("TrackingService error: %s", answer.Error.c_str());
  }
  m_isSending = false;
}

engine::Routine AnalyticsService::GiveUpOn(engine::Reply<TrackResponse> reply) {
  co_await engine::RealSeconds(LongestWait);
  reply.Fail(engine::Status::DeadlineExceeded, "no answer");
}

}  // namespace telemetry
