#pragma once
#include "engine/reply.h"
#include "net/watched_stream.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "tables/service/gate.h"

namespace tables {

// The table and its match as they stand at one moment.
struct SyncData {
  group::Group Group;
  Any Match;  // the game's own message
};

// One table that the app watches: its stream and its snapshots. While a snapshot is awaited, nothing else is heard.
// After an outage somebody has to ask for the next one.
class WatchedTable : public engine::Owner {
 public:
  struct Hooks {
    std::function<void(const Any&)> Heard;
    std::function<void(int attempt)> Asking;  // for a snapshot: 0, 1, 2
    net::StreamPhases Stream;
  };
  explicit WatchedTable(Hooks hooks);
  ~WatchedTable() { EndLife(); }

  // Seconds to wait for a snapshot, attempt by attempt. When they are spent, the asker is told.
  std::vector<double> Waits{5, 8, 13};
  // A table that has said nothing for so many seconds is taken for open, if the line holds.
  double Silence = 1;

  // Answers once the backend has accepted; fails if the table is gone.
  void Watch(const std::string& table, const std::string& player, engine::Reply<engine::Nothing> reply = {});
  void Stop();
  // A second one ends the first as cancelled.
  void Sync(engine::Reply<SyncData> reply);
  // For a table that is joined without a snapshot.
  void Open() { m_gate.Open(); }

  const std::string& Id() const { return m_id; }
  bool IsWatching() const { return m_stream.IsWanted(); }
  // It goes on, on another device of the player's.
  bool IsOpenElsewhere() const;
  bool IsOver() const;
  bool IsSyncing() const { return m_reply.has_value(); }
  // Whether what was heard is all there is. If not, the state is old and nobody may act on it.
  bool IsInStep() const { return m_gate.IsOpen() && m_stream.IsOpen(); }

 private:
  engine::Routine Greet(engine::Reply<engine::Nothing> reply);
  engine::Routine Ask();
  void EndSync(const engine::Result<SyncData>& result);

  const Hooks m_hooks;
  std::string m_id, m_player;
  Gate m_gate;
  bool m_isGreeted = false;
  std::optional<engine::Routine> m_greeting, m_asking;
  std::optional<engine::Reply<SyncData>> m_reply;
  net::WatchedStream<rpc::Grouping::Watch> m_stream;
};

}  // namespace tables
