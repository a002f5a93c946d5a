#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/loop.h"
#include "engine/owner.h"
#include "net/grpc_carrier.h"

namespace stage {

// A signed-in player without an App, so that several fit into one process. Speaks the real messages over a line of its
// own, repeats calls whose answer got lost, and can lose its line.
class Peer : public engine::Owner {
 public:
  // `signedIn` runs when the portal knows the player.
  Peer(const std::string& portal, const std::string& device, std::function<void()> signedIn);
  ~Peer() { EndLife(); }

  const std::string& Id() const { return m_id; }

  template <class Method>
  using Answered = std::function<void(const engine::Result<typename Method::Response>&)>;
  template <class Method>
  void Call(const typename Method::Request& request, Answered<Method> answered = {}, int tries = 5) {
    Send({Method::Path, request.SerializeAsString(), NewCall(), tries,
          [answered](const engine::Result<std::string>& answer) {
            if (!answered) return;
            engine::Result<typename Method::Response> result{answer.Ok, {}, answer.Error, answer.Code};
            if (answer.Ok) result.Data.ParseFromString(answer.Data);
            answered(result);
          }});
  }
  // A call known only by its path.
  void Call(const std::string& path, const std::string& message,
            std::function<void(const engine::Result<std::string>&)> answered) {
    Send({path, message, NewCall(), 5, std::move(answered)});
  }
  // One stream at a time; `ended` tells how it ended unless the peer let go of it.
  template <class Method>
  void Watch(const typename Method::Request& request, std::function<void(const typename Method::Response&)> heard,
             std::function<void(engine::Status)> ended) {
    Open(
        Method::Path, request.SerializeAsString(),
        [heard](const std::string& bytes) {
          typename Method::Response message;
          message.ParseFromString(bytes);
          heard(message);
        },
        std::move(ended));
  }
  // Lets go of the stream, as when the phone loses its network.
  void Cut();

 private:
  struct Sending {
    std::string Path, Message, Call;
    int Tries;
    std::function<void(const engine::Result<std::string>&)> Answered;
  };
  std::string NewCall() { return m_device + "-" + std::to_string(++m_calls); }
  void Send(Sending sending);
  void Open(const char* path, std::string message, std::function<void(const std::string&)> heard,
            std::function<void(engine::Status)> ended);
  net::MetadataPairs Beside(const std::string& call) const;

  net::GrpcCarrier m_line;
  const std::string m_device;
  std::string m_token, m_id;
  uint64_t m_calls = 0;
  std::shared_ptr<int> m_watch;  // the stream that counts
  std::shared_ptr<net::Carrier::Running> m_stream;
};

}  // namespace stage
