#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/event_bus.h"
#include "engine/routine.h"
#include "net/network.h"

namespace net {

// What a watched stream tells as it goes. Each may be left out; see Sends.
struct StreamPhases {
  std::function<void()> Lost;          // it ended though it is wanted; once for each outage
  std::function<void()> Reconnecting;  // at each look at a line that is still down
  std::function<void()> Reconnected;   // it is open again; before its first message
  std::function<void()> Terminated;    // the backend has ended it for good, or there was no getting it back
  std::function<void()> Stopped;       // the app no longer wants it
};

// A phase that is an event on the "f7n" bus: `.Lost = Sends(OnConnectionLostEvent())`.
template <class Event>
std::function<void()> Sends(Event event) {
  return [event = std::move(event)] { engine::App::Current().Get<core::F7nBus>().Send(event); };
}

// The phases of a stream whose service has no events of its own for them, with the service's name: "Chat".
struct StreamEvent {
  std::string streamServiceId;
  FIELDS(streamServiceId)
};
struct OnStreamConnectionLostEvent : StreamEvent {};
struct OnStreamReconnectingEvent : StreamEvent {};
struct OnStreamReconnectedEvent : StreamEvent {};
struct OnStreamTerminatedEvent : StreamEvent {};
StreamPhases SendsAllFor(const std::string& streamServiceId);

struct Recovery {
  Backend To = Backend::Main;
  double LostAfter = 1;  // seconds until an outage is told of
  double FirstWait = 1;  // … and until the first attempt to end it
  int Polls = 60;        // looks at the line, a second apart, before it is given up; 0 goes on for ever
  StreamPhases Tell;
};

// The part of a watched stream that doesn't know its messages.
class StreamKeeper : public engine::Owner {
 public:
  explicit StreamKeeper(Recovery recovery = {}) : m_recovery(std::move(recovery)) {}
  ~StreamKeeper() { EndLife(); }

  // Whether the app wants it, be it open or not.
  bool IsWanted() const { return m_isWanted; }
  bool IsOpen() const { return !m_outage && m_stream.IsOpen(); }
  // How the backend has ended it last, and its words for that.
  const engine::Result<engine::Nothing>& LastEnd() const { return m_end; }
  void Stop();

 protected:
  void Start(std::function<Stream()> open);
  // The backend has accepted, or sent something.
  void Opened();
  void Ended(engine::Status status, const std::string& why);
  Backend To() const { return m_recovery.To; }

 private:
  void Attempt();
  void Leave();
  engine::Routine Recover();

  const Recovery m_recovery;
  std::function<Stream()> m_open;
  Stream m_stream;
  engine::Result<engine::Nothing> m_end;
  bool m_isWanted = false;
  std::optional<engine::Routine> m_outage;
};

// One server stream that a service keeps open: a table's events, who is online, a chat. When it breaks it comes
// back by itself, with the request that is right by then. There is one at a time: a new Watch ends the old one
// without a word, and nothing of the old one arrives after it.
//   WatchedStream<rpc::Group::Watch> m_events{{.Tell = {.Lost = Sends(OnConnectionLostEvent())}}};
template <class Method>
class WatchedStream : public StreamKeeper {
 public:
  using StreamKeeper::StreamKeeper;

  struct Call {
    typename Method::Request Request;
    Metadata Beside = Metadata::Session();
  };
  // `ask` gives the call anew at each attempt; `heard` gets every message, in order.
  void Watch(std::function<Call()> ask, std::function<void(const typename Method::Response&)> heard) {
    Start([this, ask = std::move(ask), heard = std::move(heard)] {
      const Call call = ask();
      return engine::App::Current().Get<Network>().Watch<Method>(
          call.Request, call.Beside,
          {this, heard, [this](engine::Status status, const std::string& why) { Ended(status, why); },
           [this] { Opened(); }},
          To());
    });
  }
};

}  // namespace net
