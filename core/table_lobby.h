#pragma once
#include <string>

#include "core/event_bus.h"
#include "engine/reply.h"
#include "iam/api/banning/v1/events.pb.h"

// What the rest of the app has to do with the table games. They and the rooms above them see one another here only.
namespace core {

// On the "f7n" bus: the player has been banned from something. Their session data hold it already.
struct OnBanCreatedEvent : GrpcEvent<iam::api::banning::v1::BanCreatedEvent> {};
// … and one has ended, and is gone from there.
struct OnBanExpiredEvent : GrpcEvent<iam::api::banning::v1::BanExpiredEvent> {};

// On the UI bus: a ban has taken the player out of the game.
struct OnPlayerKickedEvent {};
// On the UI bus: the player's room is closed.
struct OnRoomClosed {};
// On the UI bus: a table that no longer follows its backend is to begin anew.
struct OnWebAutoRefresh {};

// The lobby of the table games, which provides it.
class ITableLobby : public engine::Service {
 public:
  virtual bool IsGameLoaded(const std::string& gameId) const = 0;
  // Leaves the table and closes the game; answers when the lobby stands in its place.
  virtual void UnloadGameJoinLobbies(const std::string& gameId, engine::Reply<engine::Nothing> onLobby) = 0;
};

}  // namespace core
