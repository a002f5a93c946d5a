#include "tables/service/lobby_service.h"

#include <QtCore/QRandomGenerator>

#include "net/network.h"
#include "quillongames/api/game/lobby.rpc.h"
#include "quillongames/api/game/settings.rpc.h"
#include "tables/service/group_service.h"

namespace tables {

using engine::Reply;
using engine::Result;

namespace {

// Each call may go to another server, but all its tries to the same.
template <class Method>
void AskLobby(const typename Method::Request& request, Reply<typename Method::Response> reply) {
  const int key = QRandomGenerator::global()->bounded(1, 100);
  engine::App::Current().Get<net::Network>().Call<Method>(request, net::Metadata::Sharded(std::to_string(key)),
                                                          std::move(reply));
}

}  // namespace

void LobbyService::ListRooms(const game_api::SettingsRequest& request, Reply<game_api::SettingsResponse> reply) {
  AskLobby<rpc::Settings::Settings>(request, std::move(reply));
}
void LobbyService::ListGroups(const game_api::ListGroupsRequest& request, Reply<game_api::ListGroupsResponse> reply) {
  AskLobby<rpc::Lobby::ListGroups>(request, std::move(reply));
}
void LobbyService::Matchmaking(const game_api::MatchmakingRequest& request,
                               Reply<game_api::MatchmakingResponse> reply) {
  const auto answered = [this, reply = std::move(reply)](const Result<game_api::MatchmakingResponse>& answer) {
    if (answer && answer.Data.group().id().empty()) return reply.Fail(engine::Status::NotFound, "There is no table");
    if (answer) Get<GroupService>().Take(answer.Data.group().id());
    reply(answer);
  };
  AskLobby<rpc::Lobby::Matchmaking>(request, {this, answered});
}

}  // namespace tables
