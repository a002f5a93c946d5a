#pragma once
#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/game/rooms/rooms.pb.h"

namespace tables {

namespace rooms = quillongames::api::game::rooms;

// Named places that hold tables of one game. A private one is entered by its name and password.
class RoomsService : public engine::Service {
 public:
  void List(const rooms::ListRequest& request, engine::Reply<rooms::ListResponse> reply);
  void Login(const rooms::LoginRequest& request, engine::Reply<rooms::LoginResponse> reply);
  void Groups(const rooms::GroupsRequest& request, engine::Reply<rooms::GroupsResponse> reply);
  void CreatePublic(const rooms::CreatePublicRequest& request, engine::Reply<rooms::CreatePublicResponse> reply);
  void CreatePrivate(const rooms::CreatePrivateRequest& request, engine::Reply<rooms::CreatePrivateResponse> reply);
  // Puts a new table into a room.
  void AppendGroup(const rooms::AppendGroupRequest& request, engine::Reply<rooms::AppendGroupResponse> reply);
};

}  // namespace tables
