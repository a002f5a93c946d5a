#include "net/watched_stream.h"

namespace net {

using engine::RealSeconds;

namespace {

void Tell(const std::function<void()>& phase) {
  if (phase) engine::Guarded("Watched stream", phase);
}

}  // namespace

StreamPhases SendsAllFor(const std::string& id) {
  return {.Lost = Sends(OnStreamConnectionLostEvent{{id}}),
          .Reconnecting = Sends(OnStreamReconnectingEvent{{id}}),
          .Reconnected = Sends(OnStreamReconnectedEvent{{id}}),
          .Terminated = Sends(OnStreamTerminatedEvent{{id}}),
          .Stopped = Sends(OnStreamTerminatedEvent{{id}})};
}

void StreamKeeper::Start(std::function<Stream()> open) {
  Leave();
  m_open = std::move(open);
  m_end = {};
  m_isWanted = true;
  Attempt();
}

void StreamKeeper::Stop() {
  if (!m_isWanted) return;
  Leave();
  Tell(m_recovery.Tell.Stopped);
}

void StreamKeeper::Leave() {
  m_isWanted = false;
  m_stream.Stop();
  if (const auto outage = std::exchange(m_outage, std::nullopt)) outage->Stop();
}

void StreamKeeper::Attempt() {
  m_stream.Stop();
  m_stream = m_open();
}

void StreamKeeper::Opened() {
  const auto outage = std::exchange(m_outage, std::nullopt);
  if (!outage) return;
  outage->Stop();
  Tell(m_recovery.Tell.Reconnected);
}

void StreamKeeper::Ended(engine::Status status, const std::string& why) {
  m_end = engine::Result<engine::Nothing>::Failure(status, why);
  if (status == engine::Status::Aborted || status == engine::Status::PermissionDenied) {
    Leave();
    Tell(m_recovery.Tell.Terminated);
  } else if (!m_outage) {
    m_outage = Recover();
  }
}

engine::Routine StreamKeeper::Recover() {
  co_await RealSeconds(m_recovery.LostAfter);
  Tell(m_recovery.Tell.Lost);
  co_await RealSeconds(m_recovery.FirstWait - m_recovery.LostAfter);
  for (int polls = 0; m_recovery.Polls == 0 || polls < m_recovery.Polls; ++polls) {
    auto& line = engine::App::Current().Get<Network>().To(m_recovery.To);
    if (!m_stream.IsOpen()) {
      line.Connect();
      Attempt();
    }
    // On a line that stands, the first attempt gets its second in peace.
    if (polls > 0 || !line.IsReady()) Tell(m_recovery.Tell.Reconnecting);
    co_await RealSeconds(1);
    // A backend that has nothing to say yet doesn't tell that it has accepted, but neither has it refused.
    if (m_stream.IsOpen() && line.IsReady()) {
      Opened();
      co_return;
    }
  }
  Leave();
  Tell(m_recovery.Tell.Terminated);
}

}  // namespace net
