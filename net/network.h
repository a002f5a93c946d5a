#pragma once
#include <array>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"
#include "net/carrier.h"
#include "net/metadata.h"

namespace net {

enum class Backend { Main, Push, Chat };

// How often a call is tried, and after what.
struct Retry {
  int Attempts = 5;
  double Pause = 0;                                  // seconds between attempts
  std::function<bool(engine::Status)> IsWorthwhile;  // empty: the line or the server may recover

  static Retry AtOnce() { return {}; }
  static Retry WithPause() { return {5, 0.5, {}}; }
  static Retry Never() { return {1, 0, {}}; }
};

struct CallOptions {
  Backend To = Backend::Main;
  Retry Tries;
};

// An open server stream. It ends with its owner; a copy is the same stream.
class Stream {
 public:
  Stream() = default;
  bool IsOpen() const { return m_state && m_state->IsOpen; }
  // Ends it without a word to its handlers.
  void Stop() const;

 private:
  friend class Network;
  struct State {
    bool IsOpen = true;
    engine::Owner::Life Life;
    Carrier::Receiver Receiver;
    std::shared_ptr<Carrier::Running> Running;
  };
  explicit Stream(std::shared_ptr<State> state) : m_state(std::move(state)) {}
  std::shared_ptr<State> m_state;
};

// Who listens to a stream: `{this, [this](const Message&) { … }, [this](Status, const std::string&) { … }}`.
template <class Message>
struct StreamHandler {
  engine::Owner* Owner = nullptr;
  std::function<void(const Message&)> OnMessage;
  std::function<void(engine::Status, const std::string& error)> OnEnd;
};

// The one way to the backends. A call names its method's type, whose path and messages the build knows.
class Network : public engine::Service {
 public:
  Network();
  ~Network() override;

  template <class Method>
  void Call(const typename Method::Request& request, Metadata metadata, engine::Reply<typename Method::Response> reply,
            CallOptions options = {}) {
    static_assert(!Method::ServerStreams && !Method::ClientStreams, "A stream is watched, not called.");
    using Response = typename Method::Response;
    Send({Method::Path, request.SerializeAsString(), std::move(metadata), std::move(options),
          [reply = std::move(reply)](const engine::Result<std::string>& answer) {
            if (!answer) return reply.Fail(answer.Code, answer.Error);
            engine::Result<Response> result;
            if (!result.Data.ParseFromString(answer.Data))
              return reply.Fail(engine::Status::Internal, "Internal: the answer cannot be read");
            result.Ok = true;
            result.Code = engine::Status::Ok;
            reply(result);
          }});
  }

  template <class Method>
  Stream Watch(const typename Method::Request& request, Metadata metadata,
               StreamHandler<typename Method::Response> handler, Backend to = Backend::Main) {
    static_assert(Method::ServerStreams && !Method::ClientStreams, "Only a server's stream is watched.");
    using Message = typename Method::Response;
    const auto end = handler.OnEnd;
    return Open(Method::Path, request.SerializeAsString(), metadata, handler.Owner, to,
                {[onMessage = std::move(handler.OnMessage)](const std::string& bytes) {
                   Message message;
                   if (message.ParseFromString(bytes))
                     onMessage(message);
                   else
                     engine::ReportFault(Method::Path, "a pushed message cannot be read");
                 },
                 end});
  }

  // Sets how a backend is reached; what runs on the old line is cancelled.
  void Connect(Backend backend, std::unique_ptr<Carrier> carrier);

 private:
  struct Sending {
    std::string Path;
    std::string Message;
    Metadata Beside;
    CallOptions Options;
    std::function<void(const engine::Result<std::string>&)> Answered;
    std::shared_ptr<Carrier::Running> Running;
  };
  void Send(Sending sending);
  engine::Routine Try(std::shared_ptr<Sending> sending);
  void Finish(const std::shared_ptr<Sending>& sending, const engine::Result<std::string>& answer);
  Stream Open(const char* path, std::string message, const Metadata& metadata, engine::Owner* owner, Backend to,
              Carrier::Receiver receiver);
  Carrier& To(Backend backend);
  void CancelAll();

  std::array<std::unique_ptr<Carrier>, 3> m_carriers;
  std::set<std::shared_ptr<Sending>> m_sendings;
  std::set<std::shared_ptr<Stream::State>> m_streams;
  bool m_isClosed = false;
};

}  // namespace net
