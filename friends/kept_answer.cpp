#include "friends/kept_answer.h"

#include "core/lobby_events.h"
#include "friends/events.h"
#include "net/session_service.h"

namespace friends {

FriendshipChanges::FriendshipChanges() {
  Get<core::UiBus>().On<core::OnSessionFinished>(this, [this](const auto&) { Note(); });
  auto& bus = Get<core::F7nBus>();
  bus.On<OnFriendRelationshipRequest>(this, [this](const auto&) { Note(); });
  bus.On<OnFriendRelationshipCreatedEvent>(this, [this](const auto&) { Note(); });
  bus.On<OnFriendRequestRejected>(this, [this](const auto&) { Note(); });
  bus.On<OnFriendshipRemoved>(this, [this](const auto&) { Note(); });
  bus.On<OnReconnectListener>(this, [this](const auto&) { Note(); });  // who knows what was pushed meanwhile
}

void FriendshipChanges::Note() {
  ++m_count;
  m_onNote();
}

std::string FriendshipChanges::Era() const {
  return Get<net::SessionService>().UserId() + "#" + std::to_string(m_count);
}

}  // namespace friends
