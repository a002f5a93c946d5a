#include <gmock/gmock.h>

#include <random>

#include "net/any.h"
#include "net/watched_stream.h"
#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "stage/bad_line.h"
#include "stage/endurance.h"

using namespace stage::literals;
using namespace quillongames::api::game::group;
using Table = rpc::Grouping::Watch;

namespace {

// A table that counts aloud, and a player who listens over a line that goes bad again and again.
class Listening {
 public:
  Listening(stage::Stage& stage, stage::BadLine& line) : m_stage(stage) {
    stage.Portal().OnWatch<Table>(
        [this](const localportal::Caller&, const WatchRequest&, auto push) { m_lines.push_back(push); });
    stage.Device().Settings["portal"] = line.Address();
    stage.Device().Settings["silence-ms"] = "1000";
    stage.Restart();
    const auto tells = [this](const char* phase) { return [this, phase] { m_heard.push_back(phase); }; };
    m_stream.emplace(net::Recovery{.Tell = {.Lost = tells("lost"), .Reconnected = tells("reconnected")}});
    m_stream->Watch([] { return net::WatchedStream<Table>::Call(); },
                    [this](const WatchResponse& message) {
                      m_heard.push_back(std::to_string(net::ConvertFromAny<Beacon>(message.event())->seq()));
                    });
    stage.Settle();
  }

  void Say(int times) {
    for (int i = 0; i < times; ++i) {
      Beacon beacon;
      beacon.set_seq(++m_said);
      WatchResponse message;
      message.mutable_event()->PackFrom(beacon);
      for (const auto& line : m_lines)
        if (line.IsOpen()) line(message);
    }
  }
  void WaitUntilOpen() {
    m_stage.RunUntil([this] { return m_stream->IsOpen(); });
  }
  // All that was heard since the last look: numbers and phases.
  std::vector<std::string> Take() { return std::exchange(m_heard, {}); }
  uint64_t Said() const { return m_said; }

 private:
  stage::Stage& m_stage;
  std::vector<localportal::PushTo<WatchResponse>> m_lines;
  std::vector<std::string> m_heard;
  std::optional<net::WatchedStream<Table>> m_stream;
  uint64_t m_said = 0;
};

}  // namespace

// The server killed, the stream cut, silence and a half-open line, in the middle of what the table says.
STORY(Endurance, AWatchedTableComesBackFromEveryOutage) {
  stage::BadLine line(stage.Portal().Port());
  Listening player(stage, line);
  std::mt19937 dice(stage::Endurance::Seed());
  const auto roll = [&](int sides) { return int(dice() % unsigned(sides)); };
  uint64_t last = 0;

  for (int outage = 0; outage < stage::Endurance::Times(50); ++outage) {
    player.Say(roll(20));
    if (roll(2)) stage.Settle();
    player.Say(roll(5));  // may be on its way when the line goes
    const int how = roll(8);
    SCOPED_TRACE("outage " + std::to_string(outage) + ", kind " + std::to_string(how));
    if (how < 2) {
      stage.Portal().Stop();
      stage.Run({0.1 * roll(40)});
      stage.Portal().Start();
    } else if (how < 4) {
      stage.Portal().CutStreams(Table::Path, roll(2) ? engine::Status::Ok : engine::Status::Unavailable);
    } else if (how < 6) {
      line.Cut();
    } else {
      how == 6 ? line.Silence() : line.Lose();
    }
    player.Say(1);  // which nobody hears
    stage.Settle();
    player.WaitUntilOpen();
    player.Say(3);
    stage.Settle();

    // Numbers rise by one, but for one gap at the outage; it is told of once, and so is its end.
    std::vector<std::string> phases;
    int gaps = 0;
    for (const auto& heard : player.Take()) {
      if (!std::isdigit(heard.front())) {
        phases.push_back(heard);
        continue;
      }
      const uint64_t number = std::stoull(heard);
      ASSERT_GT(number, last) << "twice, or out of order";
      if (number != last + 1) {
        ++gaps;
        EXPECT_EQ(phases.size(), 2u) << "a gap outside of the outage, before " << number;
      }
      last = number;
    }
    EXPECT_LE(gaps, 1);
    EXPECT_EQ(last, player.Said());
    ASSERT_THAT(phases, testing::ElementsAre("lost", "reconnected"));
  }
}
