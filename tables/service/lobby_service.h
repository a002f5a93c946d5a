#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/game/lobby.pb.h"
#include "quillongames/api/game/settings.pb.h"

namespace tables {

namespace game_api = quillongames::api::game;

// Which tables a game has, and which of them suits the player.
class LobbyService : public engine::Service {
 public:
  // A game's settings, which some games show as rooms.
  void ListRooms(const game_api::SettingsRequest& request, engine::Reply<game_api::SettingsResponse> reply);
  // The tables whose meta holds all that the request's does.
  void ListGroups(const game_api::ListGroupsRequest& request, engine::Reply<game_api::ListGroupsResponse> reply);
  // The backend chooses a table, which becomes the current one. Fails if there is none.
  void Matchmaking(const game_api::MatchmakingRequest& request, engine::Reply<game_api::MatchmakingResponse> reply);
};

}  // namespace tables
