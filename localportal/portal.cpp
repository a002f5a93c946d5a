#include "localportal/portal.h"

#include <grpcpp/generic/async_generic_service.h>
#include <grpcpp/grpcpp.h>

#include <algorithm>
#include <mutex>
#include <random>

#include "engine/guard.h"
#include "engine/loop.h"
#include "engine/transit.h"

namespace localportal {

using engine::Loop;
using engine::Status;
using engine::Transit;

namespace {
constexpr double KeepAnswers = 600;  // seconds, longer than any client goes on trying
constexpr size_t MostWork = 50;      // calls of one kind whose slow work is done or waits for its turn
constexpr size_t MostWorkOfOne = 4;  // … that came over one connection
}  // namespace

// One call on gRPC's side. Messages wait here, since gRPC writes one at a time.
class Line::Wire : public grpc::ServerGenericBidiReactor, public std::enable_shared_from_this<Line::Wire> {
 public:
  using Arrived = std::function<void(std::shared_ptr<Wire>, std::string message)>;

  explicit Wire(Arrived arrived) : m_arrived(std::move(arrived)) {}
  void Begin(std::shared_ptr<Wire> self) {
    m_self = std::move(self);
    StartRead(&m_incoming);
  }

  void Push(std::string message) {
    if (Garble) message = Garble(std::move(message));
    std::lock_guard lock(m_mutex);
    if (m_isEnding || m_isDone) return;
    Transit::Watch().Pushed(Parcel);
    m_outgoing.push_back(std::move(message));
    WriteNext();
  }
  void End(Status status, std::string text) {
    std::lock_guard lock(m_mutex);
    if (m_isEnding || m_isDone) return;
    m_isEnding = true;
    m_end = grpc::Status(grpc::StatusCode(status), std::move(text));
    Transit::Watch().Travel(Parcel);
    WriteNext();
  }
  bool IsOpen() {
    std::lock_guard lock(m_mutex);
    return !m_isEnding && !m_isDone && !m_isCancelled;
  }

  uint64_t Parcel = 0;
  std::function<std::string(std::string)> Garble;

 private:
  void OnReadDone(bool ok) override {
    if (!ok) {
      End(Status::InvalidArgument, "no request");
      return;
    }
    std::vector<grpc::Slice> slices;
    std::string message;
    if (m_incoming.Dump(&slices).ok())
      for (const auto& slice : slices) message.append(reinterpret_cast<const char*>(slice.begin()), slice.size());
    m_arrived(m_self, std::move(message));
  }
  void OnWriteDone(bool) override {
    std::lock_guard lock(m_mutex);
    m_outgoing.pop_front();
    m_isWriting = false;
    WriteNext();
  }
  void OnCancel() override {
    {
      std::lock_guard lock(m_mutex);
      m_isCancelled = true;
    }
    End(Status::Cancelled, {});
  }
  void OnDone() override {
    {
      std::lock_guard lock(m_mutex);
      m_isDone = true;
    }
    Transit::Watch().Leave(Parcel);
    const auto last = std::move(m_self);
  }
  void WriteNext() {
    if (m_isWriting || m_isDone) return;
    if (!m_outgoing.empty()) {
      m_isWriting = true;
      const grpc::Slice slice(m_outgoing.front());
      m_writing = grpc::ByteBuffer(&slice, 1);
      StartWrite(&m_writing);
    } else if (m_isEnding && !std::exchange(m_isFinished, true)) {
      Finish(m_end);
    }
  }

  std::recursive_mutex m_mutex;  // gRPC may report a write's end on the stack that started it
  Arrived m_arrived;
  grpc::ByteBuffer m_incoming, m_writing;
  std::deque<std::string> m_outgoing;
  grpc::Status m_end;
  bool m_isWriting = false, m_isEnding = false, m_isFinished = false, m_isDone = false, m_isCancelled = false;
  std::shared_ptr<Wire> m_self;
};

bool Line::IsOpen() const { return m_wire->IsOpen(); }
void Line::Push(std::string message) const { m_wire->Push(std::move(message)); }
void Line::End(Status status, std::string text) const { m_wire->End(status, std::move(text)); }

class Portal::Server : public grpc::CallbackGenericService {
 public:
  explicit Server(Portal& portal) : m_portal(portal) {
    grpc::ServerBuilder builder;
    builder.AddListeningPort("127.0.0.1:" + std::to_string(portal.m_port), grpc::InsecureServerCredentials(),
                             &m_boundPort);
    builder.RegisterCallbackGenericService(this);
    // The client pings every 3 s, also without calls; a server left as it is would hang up on it.
    builder.AddChannelArgument(GRPC_ARG_HTTP2_MIN_RECV_PING_INTERVAL_WITHOUT_DATA_MS, 1000);
    builder.AddChannelArgument(GRPC_ARG_KEEPALIVE_PERMIT_WITHOUT_CALLS, 1);
    builder.AddChannelArgument(GRPC_ARG_HTTP2_MAX_PING_STRIKES, 0);
    builder.AddChannelArgument(GRPC_ARG_ALLOW_REUSEPORT, 0);
    size_t largest = Portal::LargestMessage;
    for (const auto& [_, bytes] : portal.m_largest) largest = std::max(largest, bytes);
    builder.SetMaxReceiveMessageSize(int(largest));
    m_server = builder.BuildAndStart();
  }
  ~Server() override {
    if (m_server) m_server->Shutdown(std::chrono::system_clock::now());
  }
  int BoundPort() const { return m_server ? m_boundPort : 0; }

 private:
  grpc::ServerGenericBidiReactor* CreateReactor(grpc::GenericCallbackServerContext* context) override {
    Caller who{context->method(), {}, context->peer()};
    uint64_t parcel = 0;
    for (const auto& [key, value] : context->client_metadata()) {
      const std::string text(value.data(), value.size());
      if (key == Transit::Header)
        parcel = std::stoull(text);
      else
        who.Metadata[{key.data(), key.size()}] = text;
    }
    const auto wire = std::make_shared<Line::Wire>([&portal = m_portal, who = std::move(who), life = m_portal.LifeOf()](
                                                       std::shared_ptr<Line::Wire> arrived, std::string message) {
      Loop::PostIfRunning([&portal, life, who, arrived, message = std::move(message)] {
        if (!life.Ended()) portal.Arrived(who, message, Line(arrived), arrived->Parcel);
      });
    });
    wire->Parcel = parcel;
    Transit::Watch().Take(parcel);
    wire->Begin(wire);
    return wire.get();
  }

  Portal& m_portal;
  int m_boundPort = 0;
  std::unique_ptr<grpc::Server> m_server;
};

Portal::Portal(PortalOptions options)
    : m_options(std::move(options)), m_port(m_options.Port), m_seeded(m_options.Seed.value_or(0)) {
  for (const auto& introduce : Serves::All()) introduce(*this);
  Start();
}

Portal::~Portal() {
  Stop();
  EndLife();
}

uint64_t Portal::Entropy() {
  if (m_options.Seed) return m_seeded.Next();
  std::random_device device;  // the system's own
  return uint64_t(device()) << 32 | device();
}

void Portal::Start() {
  if (m_server) return;
  m_server = std::make_unique<Server>(*this);
  if (m_server->BoundPort() == 0) {
    m_server.reset();
    engine::ReportFault("Local portal", "port " + std::to_string(m_port) + " is taken");
    return;
  }
  m_port = m_server->BoundPort();
}

void Portal::Stop() {
  if (!m_server) return;
  CutStreams();
  m_server.reset();
}

bool Portal::IsUp() const { return m_server != nullptr; }

void Portal::CutStreams(const std::string& path, Status status) {
  for (const auto& line : std::exchange(m_lines, {})) {
    const auto wire = line.Wire.lock();
    if (!wire) continue;
    if (path.empty() || path == line.Path)
      Line(wire).End(status, "the stream was cut");
    else
      m_lines.push_back(line);
  }
}

void Portal::CutStreamsOf(const std::function<bool(const std::string& token)>& isTheirs) {
  for (const auto& line : m_lines)
    if (const auto wire = line.Wire.lock(); wire && isTheirs(line.Token))
      Line(wire).End(Status::Unauthenticated, "sign in again");
}

void Portal::Arrived(Caller who, std::string message, Line line, uint64_t parcel) {
  if (m_options.IsObserved) m_arrivals.push_back({who, message});
  std::erase_if(m_lines, [](const auto& one) { return one.Wire.expired(); });
  m_lines.push_back({line.m_wire, who.Path, who.Token()});
  line.m_wire->Garble = [this, life = LifeOf()](std::string message) {
    return life.Ended() ? message : m_switches.Garbled(std::move(message));
  };
  if (const double delay = m_switches.DelayOf(who.Path); delay > 0) {
    Transit::Watch().Rest(parcel);
    AnswerLater(delay, std::move(who), std::move(message), line);
    return;
  }
  Serve(who, message, line);
  if (line.IsOpen()) Transit::Watch().Rest(parcel);
}

engine::Routine Portal::AnswerLater(double seconds, Caller who, std::string message, Line line) {
  co_await engine::RealSeconds(seconds);
  Serve(who, message, line);
}

void Portal::Serve(const Caller& who, const std::string& message, const Line& line) {
  if (const auto failure = m_switches.TakeFailure(who.Path)) return line.End(failure->Code, failure->Text);
  if (AnswerAgain(who, line)) return;
  const auto handler = m_calls.find(who.Path);
  if (handler == m_calls.end()) return line.End(Status::Unimplemented, "the local portal has no " + who.Path);
  const auto largest = m_largest.find(who.Path);
  if (message.size() > (largest == m_largest.end() ? LargestMessage : largest->second))
    return line.End(Status::ResourceExhausted, "the message is too large");
  const bool answered = engine::Guarded(who.Path, [&] { handler->second(who, message, line); });
  if (!answered) line.End(Status::Internal, "the handler failed");
}

bool Portal::AnswerAgain(const Caller& who, const Line& line) {
  m_callChanges = false;
  std::erase_if(m_answers, [now = Loop::Current().RealTime()](const auto& one) { return now > one.At + KeepAnswers; });
  const auto known = std::ranges::find_if(
      m_answers, [&](const auto& one) { return one.CallId == who.CallId() && one.Path == who.Path; });
  if (known == m_answers.end()) return false;
  Respond(who, line, std::nullopt, known->Answer);
  return true;
}

void Portal::Prepare(const Caller& who, const Line& line, Work work, std::function<void(const std::string&)> serve) {
  if (!work) return serve({});
  auto& working = m_working[who.Path];
  if (working.size() >= MostWork || working.count(who.Connection) >= MostWorkOfOne)
    return line.End(Status::Unavailable, "the portal is busy");
  working.insert(who.Connection);
  const auto done = [this, who, line, serve](const engine::Result<std::string>& result) {
    auto& working = m_working[who.Path];
    working.erase(working.find(who.Connection));
    // The client may have lost its line meanwhile and called again.
    if (AnswerAgain(who, line)) return;
    if (!result || !engine::Guarded(who.Path, [&] { serve(result.Data); }))
      line.End(Status::Internal, "the handler failed");
  };
  engine::InBackground<std::string>(
      who.Path, [work = std::move(work)] { return engine::Result<std::string>::Success(work()); }, {this, done});
}

void Portal::Respond(const Caller& who, const Line& line, const std::optional<Refusal>& refusal, std::string answer) {
  if (std::exchange(m_callChanges, false) && !refusal && !who.CallId().empty())
    m_answers.push_back({who.CallId(), who.Path, answer, Loop::Current().RealTime()});
  if (m_switches.TakeLoss(who.Path)) return line.End(Status::Unavailable, "the answer got lost");
  if (refusal) return line.End(refusal->Code, refusal->Text);
  line.Push(std::move(answer));
  line.End();
}

namespace {
std::vector<std::function<void(Portal&)>>& Domains() {
  static std::vector<std::function<void(Portal&)>> domains;  // filled before main
  return domains;
}
}  // namespace

Serves::Serves(std::function<void(Portal&)> introduce) { Domains().push_back(std::move(introduce)); }
const std::vector<std::function<void(Portal&)>>& Serves::All() { return Domains(); }

}  // namespace localportal
