#pragma once
#include <functional>
#include <string>

#include "net/any.h"
#include "quillongames/api/game/group/chat/chat_g.pb.h"
#include "quillongames/api/game/group/events.pb.h"
#include "quillongames/api/game/group/group.pb.h"

namespace tables {

namespace group = quillongames::api::game::group;
using google::protobuf::Any;

// Lets a table's pushed messages through: nothing until the snapshot that was asked for, everything after it. It knows
// neither app nor stream, so that a test's player goes through the same one.
class Gate {
 public:
  std::function<void(const group::SyncEvent&)> Synced;
  std::function<void(const Any&)> Heard;

  explicit Gate(std::string player = {}) : m_player(std::move(player)) {}

  // Who asks for snapshots: others' are not taken.
  void SetPlayer(std::string player) { m_player = std::move(player); }

  // Shuts it, and gives the number of the snapshot that now counts; all others are late.
  std::string Await() {
    m_isOpen = false;
    return std::to_string(m_awaited = ++m_last);
  }
  // Shuts it until a snapshot is asked for: what was heard is no longer all there is.
  void Shut() {
    m_isOpen = false;
    m_awaited = 0;
  }
  // For a table that is joined without a snapshot.
  void Open() { m_isOpen = true; }
  bool IsOpen() const { return m_isOpen; }

  void Take(const group::WatchResponse& pushed) {
    const Any& event = pushed.event();
    if (net::IsFieldOfType<group::SyncEvent>(event))
      TakeSnapshot(event);
    else if (m_isOpen || PassesAlways(event))
      Heard(event);
  }

 private:
  // No snapshot holds what was said, and a table's end is news at any time.
  static bool PassesAlways(const Any& event) {
    return net::IsFieldOfType<group::TerminatedEvent>(event) || net::IsFieldOfType<group::chat::Message>(event);
  }
  void TakeSnapshot(const Any& event) {
    const auto sync = net::ConvertFromAny<group::SyncEvent>(event);
    if (!sync || m_isOpen || m_awaited == 0 || sync->request_id() != std::to_string(m_awaited)) return;
    if (!sync->player_id().empty() && sync->player_id() != m_player) return;
    m_isOpen = true;
    Synced(*sync);
  }

  std::string m_player;
  int m_last = 0, m_awaited = 0;
  bool m_isOpen = false;
};

// The messages that a game's portal pushes, in one list: for the state and the fuzzer alike.
template <class... Message>
struct Messages {
  // Hands on what it is; false if it is none of these.
  template <class Hearer>
  static bool Read(const Any& any, Hearer&& hear) {
    return (ReadOne<Message>(any, hear) || ...);
  }
  static std::vector<std::string> Names() { return {Message::descriptor()->full_name()...}; }

 private:
  template <class One, class Hearer>
  static bool ReadOne(const Any& any, Hearer& hear) {
    const auto message = net::ConvertFromAny<One>(any);
    if (message) hear(*message);
    return message.has_value();
  }
};

}  // namespace tables
