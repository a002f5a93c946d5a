#include "tables/service/rooms_service.h"

#include <QtCore/QUuid>

#include "net/network.h"
#include "quillongames/api/game/rooms/rooms.rpc.h"

namespace tables {

using engine::Reply;

namespace {

// Each call may go to another server, but all its tries to the same.
template <class Method>
void AskRooms(const typename Method::Request& request, Reply<typename Method::Response> reply,
              const net::Retry& tries = net::Retry::Growing()) {
  const auto key = QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString();
  engine::App::Current().Get<net::Network>().Call<Method>(request, net::Metadata::Sharded(key), std::move(reply),
                                                          {.Tries = tries});
}

}  // namespace

void RoomsService::List(const rooms::ListRequest& request, Reply<rooms::ListResponse> reply) {
  AskRooms<rpc::Rooms::List>(request, std::move(reply));
}
void RoomsService::Login(const rooms::LoginRequest& request, Reply<rooms::LoginResponse> reply) {
  // A refusal is final, and a wrong password counts as a guess each time it arrives.
  AskRooms<rpc::Rooms::Login>(request, std::move(reply), {net::Retry::Growing().Pauses});
}
void RoomsService::Groups(const rooms::GroupsRequest& request, Reply<rooms::GroupsResponse> reply) {
  AskRooms<rpc::Rooms::Groups>(request, std::move(reply));
}
void RoomsService::CreatePublic(const rooms::CreatePublicRequest& request, Reply<rooms::CreatePublicResponse> reply) {
  AskRooms<rpc::Rooms::CreatePublic>(request, std::move(reply));
}
void RoomsService::CreatePrivate(const rooms::CreatePrivateRequest& request,
                                 Reply<rooms::CreatePrivateResponse> reply) {
  AskRooms<rpc::Rooms::CreatePrivate>(request, std::move(reply), {net::Retry::Growing().Pauses});
}
void RoomsService::AppendGroup(const rooms::AppendGroupRequest& request, Reply<rooms::AppendGroupResponse> reply) {
  AskRooms<rpc::Rooms::AppendGroup>(request, std::move(reply));
}

}  // namespace tables
