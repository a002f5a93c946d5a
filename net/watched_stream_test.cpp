#include "net/watched_stream.h"

#include <gmock/gmock.h>

#include "net/any.h"
#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "stage/stage.h"

using namespace stage::literals;
using namespace quillongames::api::game::group;
using engine::Status;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using Table = rpc::Grouping::Watch;

namespace {

struct WatchedStreamTest : stage::Story {
  WatchedStreamTest() {
    stage.Portal().OnWatch<Table>(
        [this](const localportal::Caller&, const WatchRequest&, auto push) { Lines.push_back(push); });
  }
  void Open(net::Recovery recovery = {}) {
    const auto tells = [this](const char* phase) { return [this, phase] { Heard.push_back(phase); }; };
    recovery.Tell = {tells("lost"), tells("reconnecting"), tells("reconnected"), tells("terminated"), tells("stopped")};
    Stream.emplace(recovery);
    Watch();
  }
  void Watch() {
    Stream->Watch([] { return net::WatchedStream<Table>::Call(); },
                  [this](const WatchResponse& message) {
                    Beacons.push_back(int(net::ConvertFromAny<Beacon>(message.event())->seq()));
                    Heard.push_back("beacon");
                  });
    stage.Settle();
  }
  // The table says something to whoever listens. Nobody hears what it says in an outage.
  void Say() {
    Beacon beacon;
    beacon.set_seq(uint64_t(++Said));
    WatchResponse message;
    message.mutable_event()->PackFrom(beacon);
    if (!Lines.empty() && Lines.back().IsOpen()) Lines.back()(message);
    stage.Settle();
  }
  std::vector<std::string> Take() { return std::exchange(Heard, {}); }

  std::vector<localportal::PushTo<WatchResponse>> Lines;
  int Said = 0;
  std::vector<int> Beacons;
  std::vector<std::string> Heard;
  std::optional<net::WatchedStream<Table>> Stream;
};

}  // namespace

TEST_F(WatchedStreamTest, ComesBackWhenThePortalDoes) {
  Open();
  Say();
  stage.Portal().Stop();
  stage.Run(0.9_s);
  EXPECT_THAT(Take(), ElementsAre("beacon"));
  stage.Run(3.2_s);
  const auto heard = Take();
  ASSERT_GE(heard.size(), 3u);  // how soon the line is known to be down is up to the system
  EXPECT_EQ(heard.front(), "lost");
  EXPECT_THAT(std::vector(heard.begin() + 1, heard.end()), Each("reconnecting"));
  stage.Portal().Start();
  stage.RunUntil([&] { return Stream->IsOpen(); }, 3_s);
  EXPECT_EQ(Take().back(), "reconnected");
  Say();
  EXPECT_THAT(Take(), ElementsAre("beacon"));
}

TEST_F(WatchedStreamTest, FiftyOutagesLoseOnlyWhatWasSaidInThem) {
  Open();
  for (int outage = 0; outage < 50; ++outage) {
    Say();
    const int last = Said;
    if (outage % 2) {
      stage.Portal().Stop();
      Say();
      stage.Run({0.3 * outage});
      stage.Portal().Start();
    } else {
      stage.Portal().CutStreams(Table::Path, outage % 4 ? Status::Ok : Status::Unavailable);
      stage.Settle();
      Say();
    }
    stage.RunUntil([&] { return Stream->IsOpen(); });
    Say();
    ASSERT_EQ(Beacons, (std::vector<int>{last, last + 2}));
    Beacons.clear();
    auto heard = Take();
    std::erase(heard, "reconnecting");
    ASSERT_THAT(heard, ElementsAre("beacon", "lost", "reconnected", "beacon")) << "outage " << outage;
  }
}

TEST_F(WatchedStreamTest, AStandingLineThatRefusesTheWatchIsNoReconnection) {
  Open();
  stage.Portal().Switches().Fail(Table::Path, Status::Unavailable, 1000);
  stage.Portal().CutStreams();
  stage.Run(62_s);
  auto heard = Take();
  ASSERT_GE(heard.size(), 2u);
  EXPECT_EQ(heard.front(), "lost");
  EXPECT_EQ(heard.back(), "terminated");
  EXPECT_THAT(std::vector(heard.begin() + 1, heard.end() - 1), Each("reconnecting"));
  stage.Run(10_s);
  EXPECT_THAT(Take(), IsEmpty());
  EXPECT_FALSE(Stream->IsWanted());
}

TEST_F(WatchedStreamTest, EndsForGoodWhenTheBackendAbortsIt) {
  Open();
  stage.Portal().CutStreams(Table::Path, Status::Aborted);
  stage.Run(5_s);
  EXPECT_THAT(Take(), ElementsAre("terminated"));
}

TEST_F(WatchedStreamTest, StoppingInTheFirstSecondTellsOfNoOutage) {
  Open();
  stage.Portal().CutStreams();
  stage.Run(0.5_s);
  Stream->Stop();
  stage.Run(5_s);
  EXPECT_THAT(Take(), ElementsAre("stopped"));
}

TEST_F(WatchedStreamTest, ANewWatchReplacesTheOldOneWithoutAWord) {
  Open();
  Say();
  Lines.front()(WatchResponse());  // on its way when the new watch begins
  Watch();
  Say();
  stage.Run(5_s);
  EXPECT_THAT(Take(), ElementsAre("beacon", "beacon"));
  EXPECT_EQ(Lines.size(), 2u);
  stage.RunUntil([&] { return !Lines.front().IsOpen(); });
}

TEST_F(WatchedStreamTest, AChatRecoversOnItsOwnBackendAndSaysSo) {
  localportal::Portal chat;
  chat.OnWatch<Table>([](const localportal::Caller&, const WatchRequest&, auto) {});
  stage.Device().Settings["chat"] = chat.Address();
  stage.Restart();
  struct : engine::Owner {
  } listener;
  auto& bus = stage.Get<core::F7nBus>();
  const auto hears = [&]<class Event>(const char* what, Event) {
    bus.On<Event>(&listener, [this, what](const Event& event) { Heard.push_back(event.streamServiceId + what); });
  };
  hears(" lost", net::OnStreamConnectionLostEvent());
  hears(" reconnected", net::OnStreamReconnectedEvent());
  hears(" terminated", net::OnStreamTerminatedEvent());

  Stream.emplace(net::Recovery{.To = net::Backend::Chat, .LostAfter = 0, .Polls = 0, .Tell = net::SendsAllFor("Chat")});
  Watch();
  stage.Portal().Stop();  // the main backend is of no concern
  chat.CutStreams();
  stage.Run(3_s);
  EXPECT_THAT(Take(), ElementsAre("Chat lost", "Chat reconnected"));
  Stream->Stop();
  EXPECT_THAT(Take(), ElementsAre("Chat terminated"));
}
