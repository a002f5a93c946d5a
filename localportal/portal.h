#pragma once
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <typeindex>
#include <vector>

#include "engine/background.h"
#include "engine/owner.h"
#include "engine/result.h"
#include "engine/routine.h"
#include "localportal/switches.h"
#include "rules/chance.h"

namespace localportal {

// Who called, and what came beside the message.
struct Caller {
  std::string Path;
  std::map<std::string, std::string> Metadata;
  std::string Connection = {};  // their end of it, which they share with nobody

  std::string Entry(const std::string& key) const {
    const auto found = Metadata.find(key);
    return found == Metadata.end() ? std::string() : found->second;
  }
  std::string Token() const { return Entry("authorization"); }
  // A call that the client repeats, since no answer came, keeps its id. Empty if the client gives none.
  std::string CallId() const { return Entry("x-call-id"); }
};

// What a handler answers: the response, or a refusal.
struct Refusal {
  engine::Status Code = engine::Status::Unknown;
  std::string Text;
};
template <class Response>
class Answer {
 public:
  Answer(Response response) : m_response(std::move(response)) {}
  Answer(Refusal refusal) : m_refusal(std::move(refusal)) {}
  const std::optional<Refusal>& Refused() const { return m_refusal; }
  const Response& Given() const { return m_response; }

 private:
  Response m_response;
  std::optional<Refusal> m_refusal;
};

// One open stream, seen from the backend. A copy is the same stream.
class Line {
 public:
  class Wire;
  explicit Line(std::shared_ptr<Wire> wire) : m_wire(std::move(wire)) {}
  bool IsOpen() const;
  void Push(std::string message) const;
  void End(engine::Status status = engine::Status::Ok, std::string text = {}) const;

 private:
  friend class Portal;
  std::shared_ptr<Wire> m_wire;
};
template <class Message>
class PushTo : public Line {
 public:
  explicit PushTo(Line line) : Line(std::move(line)) {}
  void operator()(const Message& message) const { Push(message.SerializeAsString()); }
};

// A call that arrived, for tests to look at.
struct Arrival {
  Caller Who;
  std::string Message;
  template <class Message_>
  Message_ As() const {
    Message_ message;
    message.ParseFromString(Message);
    return message;
  }
};

struct PortalOptions {
  std::string Folder;                 // where the players are kept; empty keeps them in memory
  int Port = 0;                       // 0 takes a free one
  int WebPort = 0;                    // of the web server, likewise
  int SocketPort = 0;                 // of the WebSocket server
  bool IsObserved = true;             // remembers what has arrived, for tests to look at
  std::optional<uint64_t> Seed = {};  // with one, all chance is the same each time
};

// A real backend on this machine: gRPC on loopback, its handlers on the main thread. What it answers
// stands in files of their own, one for each domain, that introduce themselves with Serves.
class Portal : public engine::Owner {
 public:
  explicit Portal(PortalOptions options = {});
  ~Portal();

  // Comes back on the same port; players and switches stay.
  void Start();
  void Stop();
  bool IsUp() const;
  int Port() const { return m_port; }
  std::string Address() const { return "127.0.0.1:" + std::to_string(m_port); }
  const PortalOptions& Options() const { return m_options; }

  template <class Method>
  void On(std::function<Answer<typename Method::Response>(const Caller&, const typename Method::Request&)> handler) {
    m_calls[Method::Path] = [this, handler = std::move(handler)](const Caller& who, const std::string& bytes,
                                                                 const Line& line) {
      typename Method::Request request;
      if (!request.ParseFromString(bytes)) return line.End(engine::Status::InvalidArgument, "unreadable request");
      const auto answer = handler(who, request);
      Respond(who, line, answer.Refused(), answer.Refused() ? std::string() : answer.Given().SerializeAsString());
    };
  }
  // The same for a call that needs slow work, such as a password's hash. `prepare` says what is to be done beside the
  // main thread, if anything; the handler gets what came of it.
  using Work = std::function<std::string()>;
  template <class Method>
  void OnPrepared(std::function<Work(const Caller&, const typename Method::Request&)> prepare,
                  std::function<Answer<typename Method::Response>(const Caller&, const typename Method::Request&,
                                                                  const std::string& prepared)>
                      handler) {
    m_calls[Method::Path] = [this, prepare = std::move(prepare), handler = std::move(handler)](
                                const Caller& who, const std::string& bytes, const Line& line) {
      typename Method::Request request;
      if (!request.ParseFromString(bytes)) return line.End(engine::Status::InvalidArgument, "unreadable request");
      Prepare(who, line, prepare(who, request), [this, handler, who, request, line](const std::string& prepared) {
        const auto answer = handler(who, request, prepared);
        Respond(who, line, answer.Refused(), answer.Refused() ? std::string() : answer.Given().SerializeAsString());
      });
    };
  }
  template <class Method>
  void OnWatch(
      std::function<void(const Caller&, const typename Method::Request&, PushTo<typename Method::Response>)> handler) {
    m_calls[Method::Path] = [handler = std::move(handler)](const Caller& who, const std::string& bytes,
                                                           const Line& line) {
      typename Method::Request request;
      if (!request.ParseFromString(bytes)) return line.End(engine::Status::InvalidArgument, "unreadable request");
      handler(who, request, PushTo<typename Method::Response>(line));
    };
  }

  // Larger messages are refused, but for calls that say how much they take.
  static constexpr size_t LargestMessage = 256 * 1024;
  template <class Method>
  void Takes(size_t bytes) {
    m_largest[Method::Path] = bytes;
  }

  // Whoever changes something while a call is served says so: then a repetition of this call changes nothing, and
  // gets the same answer. The database says it by itself.
  void CallChangesSomething() { m_callChanges = true; }

  // Where a domain's chance begins: a number that nobody can guess, unless the portal was made with a seed.
  uint64_t Entropy();

  // For tests: what goes wrong, and what has arrived.
  localportal::Switches& Switches() { return m_switches; }
  const std::vector<Arrival>& Arrivals() const { return m_arrivals; }
  template <class Method>
  std::vector<Arrival> ArrivalsOf() const {
    std::vector<Arrival> found;
    for (const auto& arrival : m_arrivals)
      if (arrival.Who.Path == Method::Path) found.push_back(arrival);
    return found;
  }
  // Ends every open stream of a path, or all.
  void CutStreams(const std::string& path = {}, engine::Status status = engine::Status::Unavailable);
  // Ends what those have open whom this tells by their session token.
  void CutStreamsOf(const std::function<bool(const std::string& token)>& isTheirs);

  // The state of a domain, for example its players: made at first use, kept while the portal lives.
  template <class T>
  T& Get() {
    auto& kept = m_parts[typeid(T)];
    if (!kept) kept = std::make_shared<T>(*this);
    return *static_cast<T*>(kept.get());
  }

 private:
  friend class Line;
  class Server;
  using Handler = std::function<void(const Caller&, const std::string&, const Line&)>;
  void Arrived(Caller who, std::string message, Line line, uint64_t parcel);
  engine::Routine AnswerLater(double seconds, Caller who, std::string message, Line line);
  void Serve(const Caller& who, const std::string& message, const Line& line);
  // Whether this call was answered before, and is now again.
  bool AnswerAgain(const Caller& who, const Line& line);
  void Prepare(const Caller& who, const Line& line, Work work, std::function<void(const std::string&)> serve);
  void Respond(const Caller& who, const Line& line, const std::optional<Refusal>& refusal, std::string answer);

  PortalOptions m_options;
  rules::Chance m_seeded;
  int m_port = 0;
  localportal::Switches m_switches;
  std::map<std::string, Handler> m_calls;
  std::vector<Arrival> m_arrivals;
  struct KeptAnswer {
    std::string CallId, Path, Answer;
    double At = 0;
  };
  std::deque<KeptAnswer> m_answers;  // the oldest first
  bool m_callChanges = false;
  struct OpenLine {
    std::weak_ptr<Line::Wire> Wire;
    std::string Path, Token;
  };
  std::vector<OpenLine> m_lines;
  std::map<std::string, size_t> m_largest;
  // Whose slow work is being done, by the call's path: one kind holds up no other.
  std::map<std::string, std::multiset<std::string>> m_working;
  std::map<std::type_index, std::shared_ptr<void>> m_parts;
  std::unique_ptr<Server> m_server;
};

// A domain introduces itself: `static const Serves profile([](Portal& portal) { portal.On<…>(…); });`
class Serves {
 public:
  explicit Serves(std::function<void(Portal&)> introduce);
  static const std::vector<std::function<void(Portal&)>>& All();
};

}  // namespace localportal
