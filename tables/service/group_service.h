#pragma once
#include <set>

#include "core/described.h"
#include "quillongames/api/game/group/chat/chat_g.pb.h"
#include "tables/service/events.h"
#include "tables/service/roster.h"
#include "tables/service/watched_table.h"

namespace tables {

namespace chat = quillongames::api::game::group::chat;

// How long the operators let a table wait for its snapshot.
struct SyncTimeoutIntervalsConfig {
  bool enabled = false;
  std::vector<double> intervals;  // seconds
  FIELDS(enabled, intervals)
};

// The table at which the player sits, or which they watch, and all calls about tables. What happens there goes on the
// "f7n" bus, see events.h. Requests that name no table are about the current one; those that name no player are the
// signed-in one's.
class GroupService : public engine::Service {
  Roster m_roster;

 public:
  static constexpr const char* SYNC_TIMEOUT_INTERVALS_CONFIG_KEY = "sync_timeout_intervals";
  static constexpr const char* META_VOTATION_STARTED = "votationStarted";  // in a table's meta: a vote that runs

  GroupService();
  ~GroupService() override { EndLife(); }

  // Stays when the player leaves: what was shown of it may still be on the screen.
  const group::Group& currentGroup = m_roster.Record;
  // The key of every call about the table; empty away from tables.
  std::string currentGroupId;
  bool IsGroupTerminated = false;  // the current table is over

  // The game's state. It hears of everything before the bus does, so that whoever listens there finds it up to date.
  std::function<void(const Any&)> Heard;

  void Create(group::CreateRequest request, engine::Reply<group::CreateResponse> reply);
  void Join(group::JoinRequest request, engine::Reply<group::JoinResponse> reply);
  void Leave(group::LeaveRequest request, engine::Reply<group::LeaveResponse> reply);
  // Whoever sits down there again waits until it is done: it would take the new seat.
  bool IsLeaving(const std::string& groupId) const { return m_leaving.contains(groupId); }
  void Ready(engine::Reply<engine::Nothing> reply);
  void NotReady(engine::Reply<engine::Nothing> reply);
  // The last one left there ends the match.
  void Conclude(const std::string& groupId, engine::Reply<engine::Nothing> reply);
  void ChangeOptions(group::ChangeOptionsRequest request, engine::Reply<group::ChangeOptionsResponse> reply);
  void ChangeMeta(group::ChangeMetaRequest request, engine::Reply<group::ChangeMetaResponse> reply);
  void Presets(const std::string& gameId, engine::Reply<group::PresetsResponse> reply);
  void Locate(const std::string& groupId, engine::Reply<group::LocateResponse> reply);
  // It becomes the current one, unless the player has gone elsewhere meanwhile.
  void LocateCurrent(const std::string& groupId, engine::Reply<group::LocateResponse> reply,
                     net::CallOptions options = {});
  void SendMessage(chat::SendMessageRequest request, engine::Reply<chat::SendMessageResponse> reply);
  // To everybody at the table.
  void Say(const std::string& content, engine::Reply<chat::SendMessageResponse> reply = {});

  // Answers once the table is being watched.
  void Watch(const std::string& groupId, engine::Reply<engine::Nothing> reply);
  void StopStreams() { m_table.Stop(); }
  // The table and its match as they stand; what happens after it is heard in full. A second call cancels the first.
  void Sync(engine::Reply<SyncData> reply);
  bool IsSyncing() const { return m_table.IsSyncing(); }
  // Whether what was heard is all there is.
  bool IsInStep() const { return m_table.IsInStep(); }
  bool IsWatching() const { return m_table.IsWatching(); }
  // Seconds to wait for a snapshot, attempt by attempt: what the operators say, or 5, 8 and 13. Waits that are none
  // count for nothing.
  void SetTimeoutIntervals(std::vector<double> seconds);
  const std::vector<double>& GetTimeoutIntervals() const { return m_table.Waits; }

  // The backend has chosen this table for the player.
  void Take(const std::string& groupId);
  // The player is at no table, whatever is still answered about the last one.
  void Forget() { Take({}); }

 private:
  void ReadTimeoutIntervals();
  template <class Method>
  void Call(typename Method::Request request, engine::Reply<typename Method::Response> reply,
            net::CallOptions options = {});
  template <class Method>
  void Tell(typename Method::Request request, engine::Reply<engine::Nothing> reply, net::CallOptions options = {});
  void TakePushed(const Any& event);
  void SetGroup(const group::Group& record);
  void TellChange();

  std::string m_wanted;  // where the player means to be: late answers about other tables change nothing
  std::multiset<std::string> m_leaving;
  int m_changes = 0;  // counts what was heard
  WatchedTable m_table;
};

}  // namespace tables
