#include "localportal/tracking/tracking.h"

#include "quillongames/api/tracking/tracking.rpc.h"

namespace localportal {
namespace {

using quillongames::api::tracking::TrackRequest;
using quillongames::api::tracking::TrackResponse;

// Also from those who have not signed in.
const Serves tracking([](Portal& portal) {
  portal.On<rpc::Tracking::Track>([](const Caller&, const TrackRequest&) { return TrackResponse(); });
});

}  // namespace

std::vector<quillongames::events::core::ClientEnvelope> TrackedEnvelopes(const Portal& portal) {
  std::vector<quillongames::events::core::ClientEnvelope> envelopes;
  for (const auto& arrival : portal.ArrivalsOf<rpc::Tracking::Track>())
    envelopes.push_back(arrival.As<TrackRequest>().envelope());
  return envelopes;
}

}  // namespace localportal
