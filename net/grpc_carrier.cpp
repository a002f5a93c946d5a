#include "net/grpc_carrier.h"

#include <grpcpp/generic/generic_stub.h>
#include <grpcpp/grpcpp.h>
#include <algorithm>

#include <mutex>

#include "core/logger.h"
#include "engine/loop.h"
#include "engine/transit.h"
#include "net/lower.h"

namespace net {
namespace {

using engine::Loop;
using engine::Result;
using engine::Status;
using engine::Transit;

grpc::ByteBuffer Pack(const std::string& bytes) {
  const grpc::Slice slice(bytes);
  return grpc::ByteBuffer(&slice, 1);
}

std::string Unpack(const grpc::ByteBuffer& buffer) {
  std::vector<grpc::Slice> slices;
  std::string bytes;
  if (!buffer.Dump(&slices).ok()) return bytes;
  bytes.reserve(buffer.Length());
  for (const auto& slice : slices) bytes.append(reinterpret_cast<const char*>(slice.begin()), slice.size());
  return bytes;
}

// The status's name and the server's words: callers search this text.
std::string Describe(const grpc::Status& status) {
  const std::string name(engine::NameOf(Status(status.error_code())));
  return status.error_message().empty() ? name : name + ": " + status.error_message();
}

uint64_t Prepare(grpc::ClientContext& context, const Carrier::Sending& sending) {
  for (const auto& [key, value] : sending.Metadata) context.AddMetadata(Lower(key), value);  // HTTP/2 knows no capitals
  if (sending.Deadline > 0)
    context.set_deadline(std::chrono::system_clock::now() +
                         std::chrono::milliseconds(int64_t(sending.Deadline * 1000)));
  const uint64_t parcel = Transit::Watch().Send(sending.Path);
  if (parcel) context.AddMetadata(Transit::Header, std::to_string(parcel));
  return parcel;
}

struct Unary : Carrier::Running, std::enable_shared_from_this<Unary> {
  void Cancel() override {
    Transit::Watch().Travel(Parcel);
    Context.TryCancel();
  }
  grpc::ClientContext Context;
  grpc::ByteBuffer Request, Response;
  Carrier::Answered Answered;
  uint64_t Parcel = 0;
};

// Reads until the stream ends. gRPC's threads hold it through `Self`; the app may let go at any time.
struct Watching : grpc::ClientBidiReactor<grpc::ByteBuffer, grpc::ByteBuffer> {
  void OnReadInitialMetadataDone(bool ok) override {
    if (ok) Loop::PostIfRunning([self = Self] { self->Accept(); });
  }
  void OnReadDone(bool ok) override {
    if (!ok) return;
    bool isFirst = false;
    {
      std::lock_guard lock(Mutex);
      isFirst = Arrived.empty();
      Arrived.push_back(Unpack(Incoming));
    }
    // One hop to the main thread for all that arrive until it is there.
    if (isFirst) Loop::PostIfRunning([self = Self] { self->Deliver(); });
    StartRead(&Incoming);
  }
  void OnDone(const grpc::Status& status) override {
    Loop::PostIfRunning([self = Self, status] {
      Transit::Watch().End(self->Parcel);
      self->Receiver.End(Status(status.error_code()), status.ok() ? std::string() : Describe(status));
      self->Receiver = {};
    });
    const auto last = std::move(Self);
  }

  void Accept() {
    if (!std::exchange(IsAccepted, true)) Receiver.Open();
  }
  void Deliver() {
    std::vector<std::string> messages;
    {
      std::lock_guard lock(Mutex);
      messages.swap(Arrived);
    }
    Accept();  // gRPC may tell of the first message before it tells that the call was accepted
    for (const auto& message : messages) {
      Receiver.Message(message);
      Transit::Watch().Handled(Parcel);
    }
  }

  grpc::ClientContext Context;
  grpc::ByteBuffer Request, Incoming;
  Carrier::Receiver Receiver;
  bool IsAccepted = false;
  uint64_t Parcel = 0;
  std::mutex Mutex;
  std::vector<std::string> Arrived;
  std::shared_ptr<Watching> Self;
};

struct WatchHandle : Carrier::Running {
  explicit WatchHandle(std::shared_ptr<Watching> watching) : Stream(std::move(watching)) {}
  void Cancel() override {
    Transit::Watch().Travel(Stream->Parcel);
    Stream->Context.TryCancel();
  }
  std::shared_ptr<Watching> Stream;
};

std::shared_ptr<grpc::Channel> MakeChannel(const Line& line) {
  grpc::ChannelArguments arguments;
  arguments.SetMaxReceiveMessageSize(-1);
  arguments.SetInt(GRPC_ARG_KEEPALIVE_PERMIT_WITHOUT_CALLS, 1);
  arguments.SetInt(GRPC_ARG_HTTP2_MAX_PINGS_WITHOUT_DATA, 0);
  // Network has tries of its own. gRPC's end the process when an answer has headers and no status.
  arguments.SetInt(GRPC_ARG_ENABLE_RETRIES, 0);
  arguments.SetInt(GRPC_ARG_KEEPALIVE_TIME_MS, std::min(3000, line.LongestSilenceMilliseconds));
  arguments.SetInt(GRPC_ARG_KEEPALIVE_TIMEOUT_MS, line.LongestSilenceMilliseconds);
  arguments.SetInt(GRPC_ARG_MAX_CONNECTION_IDLE_MS, 4000);
  arguments.SetInt(GRPC_ARG_INITIAL_RECONNECT_BACKOFF_MS, std::min(1000, line.LongestPauseMilliseconds));
  arguments.SetInt(GRPC_ARG_MAX_RECONNECT_BACKOFF_MS, line.LongestPauseMilliseconds);
  // Two apps in one process, one after the other, must not share a connection.
  arguments.SetInt(GRPC_ARG_USE_LOCAL_SUBCHANNEL_POOL, 1);
  std::shared_ptr<grpc::ChannelCredentials> credentials = grpc::InsecureChannelCredentials();
  if (line.IsSecure) {
    grpc::SslCredentialsOptions options;
    options.pem_root_certs = line.RootCertificates;
    credentials = grpc::SslCredentials(options);
  }
  auto channel = grpc::CreateCustomChannel(line.Target, credentials, arguments);
  // gRPC's threads end with the last channel. A call that is over may let go of that on one of them, which then
  // waits for itself; so the first channel stays until the process ends.
  static const auto* const first = new std::shared_ptr<grpc::Channel>(channel);
  (void)first;
  return channel;
}

}  // namespace

GrpcCarrier::GrpcCarrier(Line line) : m_line(std::move(line)), m_channel(MakeChannel(m_line)) {}
GrpcCarrier::~GrpcCarrier() = default;

bool GrpcCarrier::IsReady() const { return m_channel->GetState(false) == GRPC_CHANNEL_READY; }

// Whenever a call finds another than the one before.
void GrpcCarrier::TellState() {
  static constexpr const char* Names[] = {"Idle", "Connecting", "Ready", "TransientFailure", "Shutdown"};
  const int state = m_channel->GetState(false);
  if (std::exchange(m_toldState, state) == state) return;
  engine::App::Current().Get<core::LoggerService>().Log(std::string("GRPC Channel is on ") + Names[state] + " state");
}

// A channel that has failed refuses every call until its next attempt, for which it waits ever longer. A new one
// tries at the first call. What runs on the old one keeps it.
void GrpcCarrier::Connect() {
  if (m_channel->GetState(true) == GRPC_CHANNEL_TRANSIENT_FAILURE) m_channel = MakeChannel(m_line);
}

std::shared_ptr<Carrier::Running> GrpcCarrier::Call(Sending sending, Answered answered) {
  TellState();
  const auto call = std::make_shared<Unary>();
  call->Answered = std::move(answered);
  call->Request = Pack(sending.Message);
  call->Parcel = Prepare(call->Context, sending);
  grpc::GenericStub(m_channel).UnaryCall(
      &call->Context, sending.Path, {}, &call->Request, &call->Response, [call](const grpc::Status& status) {
        Loop::PostIfRunning([call, status] {
          Transit::Watch().End(call->Parcel);
          const auto answer = std::exchange(call->Answered, nullptr);
          answer(status.ok() ? Result<Bytes>::Success(Unpack(call->Response))
                             : Result<Bytes>::Failure(Status(status.error_code()), Describe(status)));
        });
      });
  return call;
}

std::shared_ptr<Carrier::Running> GrpcCarrier::Watch(Sending sending, Receiver receiver) {
  TellState();
  const auto stream = std::make_shared<Watching>();
  stream->Self = stream;
  stream->Receiver = std::move(receiver);
  stream->Request = Pack(sending.Message);
  stream->Parcel = Prepare(stream->Context, sending);
  grpc::GenericStub(m_channel).PrepareBidiStreamingCall(&stream->Context, sending.Path, {}, stream.get());
  stream->StartWriteLast(&stream->Request, {});
  stream->StartRead(&stream->Incoming);
  stream->StartCall();
  return std::make_shared<WatchHandle>(stream);
}

}  // namespace net
