#include "tables/service/watched_table.h"

#include <random>

#include "rules/refusals.h"
#include "tables/service/ulid.h"

namespace tables {

using engine::Nothing;
using engine::RealSeconds;
using engine::Reply;
using engine::Result;
using engine::Status;

namespace {

constexpr int Tries = 5;
constexpr double BetweenTries = 0.5;
constexpr double MostToOpen = 10;  // seconds until a table that says nothing is given up

// The snapshot comes on the stream: such an answer may only have got lost on its way.
bool MayHaveArrived(Status code) {
  return code == Status::Unavailable || code == Status::DataLoss || code == Status::Unknown;
}

// What a browser says of an answer that is empty, or never came.
bool MayComeOnTheStream(const std::string& error) { return error == "NO_DATA" || error == "NO_CONNECTION"; }

// Up to 15 % more or less, so that not all ask at once.
double Spread(double seconds) {
  static std::minstd_rand chance{std::random_device()()};
  return seconds * std::uniform_real_distribution(0.85, 1.15)(chance);
}

// What the stream tells is told on, after the watched table has done its part.
std::function<void()> Then(std::function<void()> first, std::function<void()> told) {
  return [first = std::move(first), told = std::move(told)] {
    first();
    if (told) told();
  };
}

}  // namespace

WatchedTable::WatchedTable(Hooks hooks)
    : m_hooks(std::move(hooks)),
      m_stream({.Tell = {.Lost = m_hooks.Stream.Lost,
                         .Reconnecting = m_hooks.Stream.Reconnecting,
                         .Reconnected = Then(
                             [this] {
                               if (!IsSyncing()) m_gate.Shut();
                             },
                             m_hooks.Stream.Reconnected),
                         .Terminated =
                             Then([this] { EndSync(Result<SyncData>::Failure(Status::Aborted, "The table is over")); },
                                  m_hooks.Stream.Terminated),
                         .Stopped = m_hooks.Stream.Stopped}}) {
  m_gate.Synced = [this](const group::SyncEvent& event) {
    EndSync(Result<SyncData>::Success({event.group(), event.match()}));
  };
  m_gate.Heard = [this](const Any& event) { m_hooks.Heard(event); };
}

void WatchedTable::Watch(const std::string& table, const std::string& player, Reply<Nothing> reply) {
  Stop();
  m_id = table;
  m_player = player;
  m_gate.SetPlayer(player);
  m_gate.Shut();
  m_isGreeted = false;
  // The same whenever it comes back by itself: that takes the table from no device on which the player has gone on.
  const std::string call = NewUlid();
  m_stream.Watch(
      [this, call] {
        group::WatchRequest request;
        request.set_group_id(m_id);
        request.set_player_id(m_player);
        return net::WatchedStream<rpc::Grouping::Watch>::Call{request,
                                                              net::Metadata::Sharded(m_id).With("x-call-id", call)};
      },
      [this](const group::WatchResponse& pushed) {
        m_isGreeted = true;
        m_gate.Take(pushed);
      });
  m_greeting = Greet(std::move(reply));
}

engine::Routine WatchedTable::Greet(Reply<Nothing> reply) {
  const double begin = engine::Loop::Current().RealTime();
  const auto since = [begin] { return engine::Loop::Current().RealTime() - begin; };
  co_await engine::When([this, since] {
    return m_isGreeted || !m_stream.IsWanted() || (since() >= Silence && m_stream.IsOpen()) || since() >= MostToOpen;
  });
  if (m_isGreeted || m_stream.IsOpen()) {
    reply.Succeed({});
  } else if (!m_stream.IsWanted()) {
    reply.Fail(m_stream.LastEnd());
  } else {
    m_stream.Stop();
    reply.Fail(Status::Unavailable, "The table cannot be watched");
  }
}

bool WatchedTable::IsOpenElsewhere() const {
  const auto& end = m_stream.LastEnd();
  return end.Code == Status::Aborted && rules::refusals::Says(end.Error, rules::refusals::OpenedElsewhere);
}

bool WatchedTable::IsOver() const { return m_stream.LastEnd().Code == Status::Aborted && !IsOpenElsewhere(); }

void WatchedTable::Stop() {
  if (const auto greeting = std::exchange(m_greeting, std::nullopt)) greeting->Stop();
  m_stream.Stop();
  m_gate.Shut();
  EndSync(Result<SyncData>::Failure(Status::Cancelled, "Cancelled"));
}

void WatchedTable::Sync(Reply<SyncData> reply) {
  EndSync(Result<SyncData>::Failure(Status::Cancelled, "Cancelled"));
  m_reply = std::move(reply);
  m_asking = Ask();
}

void WatchedTable::EndSync(const Result<SyncData>& result) {
  if (const auto asking = std::exchange(m_asking, std::nullopt)) asking->Stop();
  if (const auto reply = std::exchange(m_reply, std::nullopt)) (*reply)(result);
}

engine::Routine WatchedTable::Ask() {
  const auto waits = Waits;  // they may be replaced meanwhile
  for (size_t attempt = 0; attempt < waits.size(); ++attempt) {
    if (m_hooks.Asking) m_hooks.Asking(int(attempt));
    for (int tries = 0; tries < Tries; ++tries) {
      if (tries > 0) co_await RealSeconds(BetweenTries);
      group::SyncRequest request;
      request.set_request_id(m_gate.Await());
      request.set_group_id(m_id);
      request.set_player_id(m_player);
      const auto ask = [&request](Reply<group::SyncResponse> reply) {
        engine::App::Current().Get<net::Network>().Call<rpc::Grouping::Sync>(
            request, net::Metadata::Sharded(request.group_id()), std::move(reply), {.Tries = net::Retry::Never()});
      };
      const auto answer = co_await engine::Answer<group::SyncResponse>(ask);
      if (answer || MayComeOnTheStream(answer.Error)) break;
      if (!MayHaveArrived(answer.Code)) {
        m_gate.Shut();
        m_asking.reset();
        EndSync(Result<SyncData>::Failure(answer.Code, answer.Error));
        co_return;
      }
    }
    co_await RealSeconds(Spread(waits[attempt]));
  }
  m_gate.Shut();
  m_asking.reset();
  EndSync(Result<SyncData>::Failure(Status::DeadlineExceeded, ""));
}

}  // namespace tables
