#include "stage/peer.h"

#include "engine/guard.h"
#include "quillongames/api/login/login.rpc.h"

namespace stage {

using engine::Result;
using engine::Status;

constexpr double Pause = 0.2;

Peer::Peer(const std::string& portal, const std::string& device, std::function<void()> signedIn)
    : m_line({.Target = portal, .LongestPauseMilliseconds = 1}), m_device(device) {
  quillongames::api::login::LoginRequest request;
  request.mutable_login_device()->set_id(device);
  Call<rpc::Login::Login>(request, [this, signedIn](const Result<quillongames::api::login::LoginResponse>& answer) {
    if (!answer) return engine::ReportFault("Peer", answer.Error);
    m_token = answer.Data.token();
    m_id = answer.Data.id();
    signedIn();
  });
}

net::MetadataPairs Peer::Beside(const std::string& call) const {
  net::MetadataPairs pairs;
  if (!m_token.empty()) pairs.emplace_back("authorization", m_token);
  if (!call.empty()) pairs.emplace_back("x-call-id", call);
  return pairs;
}

void Peer::Send(Sending sending) {
  const auto kept = std::make_shared<Sending>(std::move(sending));
  m_line.Call({kept->Path, kept->Message, Beside(kept->Call)},
              [this, life = LifeOf(), kept](const Result<std::string>& answer) {
                if (life.Ended()) return;
                if (answer.Ok || answer.Code != Status::Unavailable || --kept->Tries <= 0)
                  return kept->Answered(answer);
                auto& loop = engine::Loop::Current();
                const double end = loop.RealTime() + Pause;
                loop.Once(
                    engine::Phase::Routines, LifeOf(), [end, &loop] { return loop.RealTime() >= end - 1e-9; },
                    [this, kept] {
                      m_line.Connect();
                      Send(*kept);
                    },
                    end);
              });
}

void Peer::Open(const char* path, std::string message, std::function<void(const std::string&)> heard,
                std::function<void(Status)> ended) {
  Cut();
  m_line.Connect();
  m_watch = std::make_shared<int>();
  const auto isWanted = [this, life = LifeOf(), watch = std::weak_ptr(m_watch)] {
    return !life.Ended() && m_watch && watch.lock() == m_watch;
  };
  m_stream =
      m_line.Watch({path, std::move(message), Beside({})}, {[isWanted, heard](const std::string& bytes) {
                                                              if (isWanted())
                                                                engine::Guarded("Peer", [&] { heard(bytes); });
                                                            },
                                                            [this, isWanted, ended](Status status, const std::string&) {
                                                              if (!isWanted()) return;
                                                              m_watch.reset();
                                                              engine::Guarded("Peer", [&] { ended(status); });
                                                            },
                                                            [] {}});
}

void Peer::Cut() {
  m_watch.reset();
  if (const auto stream = std::exchange(m_stream, nullptr)) stream->Cancel();
}

}  // namespace stage
