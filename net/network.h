#pragma once
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <span>
#include <string>

#include "engine/app.h"
#include "engine/guard.h"
#include "engine/reply.h"
#include "net/carrier.h"
#include "net/metadata.h"
#include "net/request_log.h"

namespace net {

enum class Backend { Main, Push, Chat };

// How often a call is tried: as many times as there are pauses, in seconds, each of which follows a failure.
struct Retry {
  std::span<const double> Pauses;
  // Or only if the line or the server may recover; then giving up has a text of its own.
  bool AfterAnyFailure = false;
  // Seconds after the first failure in which others may begin: on a silent line each lasts until that is known.
  double Longest = 1e9;

  static Retry AtOnce();
  static Retry WithPause();
  static Retry Growing();
  static Retry GrowingLong();
  static Retry Never();
};

struct CallOptions {
  Backend To = Backend::Main;
  Retry Tries = Retry::AtOnce();
  bool IsIntercepted = false;  // a failure is also told on the "f7n" bus
  std::string Id = {};         // of a call whose outcome is unknown, and which is asked for once more
  std::string About = {};      // see ByHand, as for the next one
  std::string Words = {};
};
// For a call that changes what the player wants changed:
//   Call<rpc::Friends::RemoveFriend>(request, Metadata::Session(), reply, ByHand("friend " + id));
// It is tried for some seconds. While it is open whether it arrived, the same wish is a repetition, which the backend
// knows, and counts once. Another wish about the same thing ends that and all tries of the older one, as "unmute" does
// between two "mute"; so what may both be meant, like two lines in a chat, is about two things. Five minutes end it,
// too: an "ok" may be meant once more. `words` are needed if the request tells the same wish otherwise each time, for
// example with a new token.
CallOptions ByHand(std::string about, std::string words = {});
constexpr double SecondsInDoubt = 300;
// Unlike that of any other call, whichever app makes it.
std::string NewCallId();

// A call has failed that asked for it to be told.
struct OnErrorIntercepted {
  std::string Detail;
  engine::Status StatusCode = engine::Status::Unknown;
  bool IsFatal = false;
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
    Backend To = Backend::Main;
    engine::Owner* OwnedBy = nullptr;
    engine::Owner::Life Life;
    uint64_t Ending = 0;  // the owner's note to stop it
    Carrier::Receiver Receiver;
    std::shared_ptr<Carrier::Running> Running;

    bool Close();  // whether it was open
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
  std::function<void()> OnOpen = {};  // the backend has accepted, or sent its first message
};

// The one way to the backends. A call names its method's type, whose path and messages the build knows.
class Network : public engine::Service {
 public:
  Network();
  ~Network() override;

  template <class Method>
  void Call(const typename Method::Request& request, Metadata metadata, engine::Reply<typename Method::Response> reply,
            CallOptions options = {}) {
    // What a client's stream uploads goes in one message, which on the wire is a call.
    static_assert(!Method::ServerStreams, "A server's stream is watched, not called.");
    const int number = RequestLog::IsOn() ? RequestLog::Request(Method::Path, request) : 0;
    Send({Method::Path, request.SerializeAsString(), std::move(metadata), options,
          [reply = std::move(reply), number](const engine::Result<std::string>& answer) {
            engine::Result<typename Method::Response> result;
            result.Ok = answer.Ok && result.Data.ParseFromString(answer.Data);
            result.Code = answer.Ok && !result.Ok ? engine::Status::Internal : answer.Code;
            if (!result.Ok) result.Data.Clear();  // what came before the fault is no answer
            if (!result.Ok) result.Error = answer.Ok ? "Internal: the answer cannot be read" : answer.Error;
            result.MayHaveHappened = answer.Ok ? !result.Ok : answer.MayHaveHappened;
            if (number && result.Ok) RequestLog::Response(Method::Path, number, result.Data);
            if (number && !result.Ok) RequestLog::Failure(Method::Path, number, result.Error);
            reply(result);
          }});
  }

  template <class Method>
  Stream Watch(const typename Method::Request& request, const Metadata& metadata,
               StreamHandler<typename Method::Response> handler, Backend to = Backend::Main) {
    static_assert(Method::ServerStreams && !Method::ClientStreams, "Only a server's stream is watched.");
    if (RequestLog::IsOn()) RequestLog::Request(Method::Path, request);
    auto onMessage = [onMessage = std::move(handler.OnMessage)](const std::string& bytes) {
      typename Method::Response message;
      if (!message.ParseFromString(bytes)) return LogUnreadable(Method::Path);
      if (RequestLog::IsOn()) RequestLog::Event(Method::Path, message);
      onMessage(message);
    };
    return Open({Method::Path, request.SerializeAsString(), metadata.Read()}, handler.Owner, to,
                {std::move(onMessage), std::move(handler.OnEnd), std::move(handler.OnOpen)});
  }

  // Sets how a backend is reached. What runs on the old line is cancelled.
  void Connect(Backend backend, std::unique_ptr<Carrier> carrier);
  // Closes all lines; the next call opens its own anew.
  void Shutdown();
  Carrier& To(Backend backend);

 private:
  struct Sending {
    std::string Path;
    std::string Message;
    Metadata Beside;
    CallOptions Options;
    std::function<void(const engine::Result<std::string>&)> Answered;
    // The same at each attempt: so the backend knows a repetition from a second call.
    std::string CallId = {};
    std::string Token = {};  // the session's, of the last attempt
    size_t Attempts = 0;
    double FailedAt = 0;        // the first of them
    bool IsAnswerLost = false;  // of one of them, perhaps
    std::shared_ptr<Carrier::Running> Running;
  };
  using Kept = std::shared_ptr<Sending>;
  struct Wish {
    std::string Words, Id;
    double InDoubtUntil = 0;
  };
  std::string IdOf(const Sending& sending);
  void EndOlder(const std::string& about);
  void KeepWish(const Sending& sending, bool isInDoubt);
  void Send(Sending sending);
  void Try(const Kept& sending);
  void Judge(const Kept& sending, const engine::Result<std::string>& answer);
  void Finish(const Kept& sending, const engine::Result<std::string>& answer);
  void End(const Kept& sending, engine::Status why, const std::string& words);
  Stream Open(Carrier::Sending sending, engine::Owner* owner, Backend to, Carrier::Receiver receiver);
  void CancelOn(Backend backend);
  void Quit();
  static void TellIfRefused(engine::Status status, const std::string& token);
  static void LogUnreadable(const char* path);

  std::array<std::unique_ptr<Carrier>, 3> m_carriers;
  std::set<Kept> m_sendings;
  std::map<std::string, Wish> m_wishes;  // the last about each thing
  std::set<std::shared_ptr<Stream::State>> m_streams;
  bool m_isClosed = false;
};

}  // namespace net
