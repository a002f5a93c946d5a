#include <grpcpp/generic/generic_stub.h>
#include <grpcpp/grpcpp.h>
#include <grpcpp/impl/codegen/proto_utils.h>

#include <QtCore/QCoreApplication>
#include <semaphore>

#include "engine/app.h"
#include "net/watched_stream.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "table.h"

namespace {

using rpc::Grouping::Join;
using rpc::Grouping::Watch;

constexpr int Calls = 2000;
constexpr int Events = 100000;  // as many as the line server sends

Join::Request Request() {
  Join::Request request;
  request.set_group_id("group-1");
  request.set_player_id("player-1");
  return request;
}

void Wait(const bool& isDone) {
  while (!isDone) QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
}

void CallThroughNetwork(benchmark::State& state) {
  struct Caller : engine::Owner {
  } caller;
  auto& network = engine::App::Current().Get<net::Network>();
  const auto request = Request();
  for (auto _ : state) {
    bool isDone = false;
    network.Call<Join>(request, net::Metadata::Session(), {&caller, [&](const engine::Result<Join::Response>& answer) {
                                                             if (!answer) state.SkipWithError(answer.Error.c_str());
                                                             isDone = true;
                                                           }});
    Wait(isDone);
  }
}

std::shared_ptr<grpc::Channel> BareChannel() {
  static const auto channel =
      grpc::CreateChannel(engine::App::Current().Setting("portal"), grpc::InsecureChannelCredentials());
  return channel;
}

grpc::ByteBuffer Packed(const google::protobuf::Message& message) {
  const grpc::Slice slice(message.SerializeAsString());
  return grpc::ByteBuffer(&slice, 1);
}

void CallBare(benchmark::State& state) {
  grpc::GenericStub stub(BareChannel());
  const auto request = Packed(Request());
  for (auto _ : state) {
    grpc::ClientContext context;
    context.AddMetadata("x-call-id", "00000000-0000-0000-0000-000000000000-1000");  // a call without it may count twice
    grpc::ByteBuffer response;
    std::binary_semaphore isDone(0);
    stub.UnaryCall(&context, Join::Path, {}, &request, &response, [&](const grpc::Status& status) {
      if (!status.ok()) state.SkipWithError("the bare call failed");
      isDone.release();
    });
    isDone.acquire();
  }
}

void WatchThroughNetwork(benchmark::State& state) {
  for (auto _ : state) {
    int heard = 0;
    bool isDone = false;
    net::WatchedStream<Watch> table;
    table.Watch([] { return net::WatchedStream<Watch>::Call(); },
                [&](const Watch::Response& event) {
                  heard += event.has_event();
                  isDone = heard == Events;
                });
    Wait(isDone);
  }
}

void WatchBare(benchmark::State& state) {
  struct Reader : grpc::ClientBidiReactor<grpc::ByteBuffer, grpc::ByteBuffer> {
    void OnReadDone(bool ok) override {
      if (!ok) return;
      Watch::Response event;
      if (grpc::SerializationTraits<Watch::Response>::Deserialize(&Incoming, &event).ok()) Heard += event.has_event();
      StartRead(&Incoming);
    }
    void OnDone(const grpc::Status&) override { IsDone.release(); }
    grpc::ByteBuffer Incoming;
    int Heard = 0;
    std::binary_semaphore IsDone{0};
  };
  grpc::GenericStub stub(BareChannel());
  const auto request = Packed(Watch::Request());
  for (auto _ : state) {
    grpc::ClientContext context;
    Reader reader;
    stub.PrepareBidiStreamingCall(&context, Watch::Path, {}, &reader);
    reader.StartWriteLast(&request, {});
    reader.StartRead(&reader.Incoming);
    reader.StartCall();
    reader.IsDone.acquire();
    if (reader.Heard != Events) state.SkipWithError("events are missing");
  }
}

}  // namespace

std::vector<Row> CallRows() {
  return {{.What = "a unary call through Network",
           .With = "the bare gRPC call with the same id",
           .Limit = 1.15,
           .Ours = CallThroughNetwork,
           .Theirs = CallBare,
           .Runs = Calls},
          {.What = "100,000 pushed table events until their handler ran",
           .With = "the bare stream with parsing",
           .Limit = 1.3,
           .Ours = WatchThroughNetwork,
           .Theirs = WatchBare,
           .Runs = 9}};
}
