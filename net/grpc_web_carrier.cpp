#include "net/grpc_web_carrier.h"

#include "engine/loop.h"

namespace net {

using engine::Result;
using engine::Status;

namespace {

constexpr size_t HeadBytes = 5;
constexpr char Trailers = char(0x80);
constexpr double LongestSilence = 300;  // seconds; a call has no deadline of its own

struct Posting : Carrier::Running, engine::Owner {
  void Cancel() override { Call.Abort(); }
  engine::WebCall Call;
};

// The number in "grpc-status: 3"; a failure that names none is the backend's own.
Status StatusIn(const std::string& text) {
  constexpr std::string_view name = "grpc-status:";
  const size_t at = text.find(name);
  const int code = at == text.npos ? 0 : std::atoi(text.c_str() + at + name.size());
  return code > 0 && code <= int(Status::Unauthenticated) ? Status(code) : Status::Internal;
}

Result<std::string> Failure(Status code, std::string text) {
  return Result<std::string>::Failure(code, std::move(text));
}

}  // namespace

Carrier::Bytes GrpcWebCarrier::Frame(const Bytes& message) {
  Bytes frame(1, '\0');
  for (const int shift : {24, 16, 8, 0}) frame += char(message.size() >> shift & 0xff);
  return frame + message;
}

Result<Carrier::Bytes> GrpcWebCarrier::Read(const engine::WebAnswer& answer) {
  if (!answer.WasReached()) return Failure(Status::Unavailable, "NO_CONNECTION");
  const Bytes& body = answer.Body;
  if (!answer.Header("grpc-message").empty() || body.size() < HeadBytes)
    return Failure(StatusIn("grpc-status:" + answer.Header("grpc-status")), "NO_DATA");
  size_t length = 0;
  for (size_t i = 1; i < HeadBytes; ++i) length = length << 8 | static_cast<unsigned char>(body[i]);
  if (length > body.size() - HeadBytes) return Failure(Status::Unavailable, "NO_CONNECTION");
  const Bytes message = body.substr(HeadBytes, length);
  if (body[0] == Trailers) return Failure(StatusIn(message), message);
  return Result<Bytes>::Success(message);
}

std::shared_ptr<Carrier::Running> GrpcWebCarrier::Call(Sending sending, Answered answered) {
  engine::WebOptions options{.Headers = {{"Content-Type", "application/grpc-web+proto"}}};
  options.Headers.insert(options.Headers.end(), sending.Metadata.begin(), sending.Metadata.end());
  options.Patience = sending.Deadline > 0 ? sending.Deadline : LongestSilence;
  const auto posting = std::make_shared<Posting>();
  posting->Call = engine::App::Current().Get<engine::Web>().Post(
      m_address + sending.Path, Frame(sending.Message),
      {posting.get(),
       [posting, answered = std::move(answered)](const Result<engine::WebAnswer>& answer) {
         answered(answer.Code == Status::Cancelled ? Failure(Status::Cancelled, "Cancelled") : Read(answer.Data));
       }},
      std::move(options));
  return posting;
}

std::shared_ptr<Carrier::Running> GrpcWebCarrier::Watch(Sending, Receiver receiver) {
  engine::Loop::PostIfRunning(
      [end = std::move(receiver.End)] { end(Status::Unimplemented, "Unimplemented: the page carries the streams"); });
  return std::make_shared<Posting>();
}

}  // namespace net
