// The other end of the line for the measurements: answers every call with its own message, and a watched table with
// as many events as can be sent. Written to cost the client nothing.
#include <grpcpp/generic/async_generic_service.h>
#include <grpcpp/grpcpp.h>

#include <cstdio>

#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/game/group/group.rpc.h"

namespace {

using rpc::Grouping::Watch;
constexpr int Events = 100000;

grpc::ByteBuffer Event() {
  quillongames::api::game::group::Beacon beacon;
  beacon.set_group_id("group-1");
  beacon.set_match_id("match-1");
  beacon.set_seq(1);
  Watch::Response event;
  event.set_group_id("group-1");
  event.mutable_event()->PackFrom(beacon);
  const grpc::Slice slice(event.SerializeAsString());
  return grpc::ByteBuffer(&slice, 1);
}

class Answering : public grpc::ServerGenericBidiReactor {
 public:
  explicit Answering(bool isWatched) : m_left(isWatched ? Events : 1), m_isWatched(isWatched) { StartRead(&m_message); }

 private:
  void OnReadDone(bool ok) override {
    if (!ok) return Finish(grpc::Status::CANCELLED);
    if (m_isWatched) m_message = Event();
    Write();
  }
  void OnWriteDone(bool ok) override {
    if (!ok) return Finish(grpc::Status::CANCELLED);
    if (m_left > 0) Write();
  }
  void OnDone() override { delete this; }
  void Write() {
    if (--m_left > 0) return StartWrite(&m_message);
    StartWriteAndFinish(&m_message, {}, grpc::Status::OK);
  }

  grpc::ByteBuffer m_message;
  int m_left;
  bool m_isWatched;
};

class Service : public grpc::CallbackGenericService {
  grpc::ServerGenericBidiReactor* CreateReactor(grpc::GenericCallbackServerContext* context) override {
    return new Answering(context->method() == Watch::Path);
  }
};

}  // namespace

int main() {
  Service service;
  int port = 0;
  grpc::ServerBuilder builder;
  builder.AddListeningPort("127.0.0.1:0", grpc::InsecureServerCredentials(), &port);
  builder.RegisterCallbackGenericService(&service);
  builder.AddChannelArgument(GRPC_ARG_HTTP2_MIN_RECV_PING_INTERVAL_WITHOUT_DATA_MS, 1000);
  builder.AddChannelArgument(GRPC_ARG_KEEPALIVE_PERMIT_WITHOUT_CALLS, 1);
  const auto server = builder.BuildAndStart();
  std::printf("127.0.0.1:%d\n", port);
  std::fflush(stdout);
  while (std::getchar() != EOF) {  // until whoever started it lets go
  }
  server->Shutdown(std::chrono::system_clock::now());
}
