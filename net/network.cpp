#include "net/network.h"

#include "engine/guard.h"
#include "net/grpc_carrier.h"

namespace net {

using engine::Result;
using engine::Status;

namespace {

constexpr const char* TriedEnough = "MAXIMUM RETRIES REACHED";

bool MayRecover(Status status) {
  return status == Status::Unavailable || status == Status::DataLoss || status == Status::Unknown;
}

}  // namespace

void Stream::Stop() const {
  if (!m_state || !std::exchange(m_state->IsOpen, false)) return;
  if (m_state->Running) m_state->Running->Cancel();
}

Network::Network() {
  engine::App::Current().AtQuit(this, [this] { CancelAll(); });
}

Network::~Network() { CancelAll(); }

void Network::Connect(Backend backend, std::unique_ptr<Carrier> carrier) {
  m_carriers[size_t(backend)] = std::move(carrier);
}

Carrier& Network::To(Backend backend) {
  auto& carrier = m_carriers[size_t(backend)];
  if (!carrier) {
    static constexpr std::array<const char*, 3> Settings = {"portal", "push", "chat"};
    const auto& app = engine::App::Current();
    Line line;
    line.Target = app.Setting(Settings[size_t(backend)], app.Setting("portal"));
    line.LongestPauseMilliseconds = std::atoi(app.Setting("reconnect-ms", "0").c_str());
    carrier = std::make_unique<GrpcCarrier>(line);
  }
  return *carrier;
}

void Network::Send(Sending sending) {
  const auto kept = std::make_shared<Sending>(std::move(sending));
  if (m_isClosed) return kept->Answered(Result<std::string>::Failure(Status::Cancelled, "Cancelled: the app quits"));
  m_sendings.insert(kept);
  Try(kept);
}

engine::Routine Network::Try(std::shared_ptr<Sending> sending) {
  const auto& tries = sending->Options.Tries;
  for (int attempt = 1; attempt <= tries.Attempts; ++attempt) {
    const auto answer = co_await engine::Answer<std::string>([this, &sending](engine::Reply<std::string> reply) {
      sending->Running = To(sending->Options.To)
                             .Call({sending->Path, sending->Message, sending->Beside.Read()},
                                   [reply](const Result<std::string>& result) { reply(result); });
    });
    const bool isWorthwhile = tries.IsWorthwhile ? tries.IsWorthwhile(answer.Code) : MayRecover(answer.Code);
    if (answer.Ok || !isWorthwhile || tries.Attempts == 1) {
      Finish(sending, answer);
      co_return;
    }
    if (tries.Pause > 0) co_await engine::RealSeconds(tries.Pause);
  }
  Finish(sending, Result<std::string>::Failure(Status::Cancelled, std::string("Cancelled: ") + TriedEnough));
}

void Network::Finish(const std::shared_ptr<Sending>& sending, const Result<std::string>& answer) {
  if (m_sendings.erase(sending) == 0) return;
  if (const auto answered = std::exchange(sending->Answered, nullptr)) answered(answer);
}

Stream Network::Open(const char* path, std::string message, const Metadata& metadata, engine::Owner* owner, Backend to,
                     Carrier::Receiver receiver) {
  const auto state = std::make_shared<Stream::State>();
  state->Life = owner->LifeOf();
  state->Receiver = std::move(receiver);
  const Stream stream(state);
  if (m_isClosed) {
    state->IsOpen = false;
    return stream;
  }
  m_streams.insert(state);
  owner->AtEnd([stream] { stream.Stop(); });
  state->Running = To(to).Watch({path, std::move(message), metadata.Read()},
                                {[state](const std::string& bytes) {
                                   if (state->IsOpen && !state->Life.Ended())
                                     engine::Guarded("Stream", [&] { state->Receiver.Message(bytes); });
                                 },
                                 [this, life = LifeOf(), state](Status status, const std::string& error) {
                                   if (!life.Ended()) m_streams.erase(state);
                                   if (!std::exchange(state->IsOpen, false) || state->Life.Ended()) return;
                                   if (state->Receiver.End)
                                     engine::Guarded("Stream", [&] { state->Receiver.End(status, error); });
                                 }});
  return stream;
}

void Network::CancelAll() {
  m_isClosed = true;
  for (const auto& sending : std::set(m_sendings)) {
    if (sending->Running) sending->Running->Cancel();
    Finish(sending, Result<std::string>::Failure(Status::Cancelled, "Cancelled: the app quits"));
  }
  for (const auto& state : std::exchange(m_streams, {})) Stream(state).Stop();
}

}  // namespace net
