#pragma once
#include "core/event_bus.h"
#include "quillongames/api/game/group/chat/chat_g.pb.h"
#include "quillongames/api/game/group/events.pb.h"

// What happens at the player's table. All of it goes on the "f7n" bus.
namespace tables {

namespace group = quillongames::api::game::group;

struct OnCreatedEvent : core::GrpcEvent<group::CreatedEvent> {};
struct OnJoinedEvent : core::GrpcEvent<group::JoinedEvent> {};
struct OnLeftEvent : core::GrpcEvent<group::LeftEvent> {};
struct OnReadiedEvent : core::GrpcEvent<group::ReadiedEvent> {};
struct OnOptionsChangedEvent : core::GrpcEvent<group::OptionsChangedEvent> {};
struct OnGhostinessChangedEvent : core::GrpcEvent<group::GhostinessChangedEvent> {};
struct OnBecameConcludableEvent : core::GrpcEvent<group::BecameConcludableEvent> {};
struct OnConcludedEvent : core::GrpcEvent<group::ConcludedEvent> {};
// The backend's word that the table is closed. Its stream ends too, which OnGroupTerminatedEvent tells.
struct OnTerminatedEvent : core::GrpcEvent<group::TerminatedEvent> {};
struct OnChatMessageReceived : core::GrpcEvent<group::chat::Message> {};

// The table's record is another now, or its players are.
struct OnGroupDataChangedEvent {
  group::Group group;
};
struct OnClientConnectedWithGroupEvent {
  std::string groupId;
  FIELDS(groupId)
};
// The player is no longer at the table.
struct OnClientDisconnectedFromGroupEvent {};
struct OnAttemptingSyncEvent {
  int AttemptIndex = 0;
  FIELDS(AttemptIndex)
};

struct OnConnectionLostEvent {};
struct OnReconnectingEvent {};
// The line is back. The game has to ask for a snapshot before it hears anything else.
struct OnReconnectedEvent {};
// The table's stream is over for good.
struct OnGroupTerminatedEvent {
  bool IsOpenElsewhere = false;  // the table goes on, on another device of the player's
  bool IsOver = false;           // the backend has ended it; otherwise there was no getting it back
  FIELDS(IsOpenElsewhere, IsOver)
};

}  // namespace tables
