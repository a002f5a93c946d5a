#pragma once
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "quillongames/api/social/blockade/blockade.pb.h"

namespace friends {

namespace blockade = quillongames::api::social::blockade;

using OnBlockResponse = engine::Result<blockade::BlockResponse>;
using OnUnblockResponse = engine::Result<blockade::UnblockResponse>;
using OnListBlockedResponse = engine::Result<blockade::ListBlockedResponse>;

// Whom the player has muted: chats and inbox hide what they write. A success is also told on the UI bus, as
// OnUserBlockade.
class SocialBlockadeService : public engine::Service {
 public:
  void Block(const std::string& playerId, engine::Reply<blockade::BlockResponse> reply = {});
  void Unblock(const std::string& playerId, engine::Reply<blockade::UnblockResponse> reply = {});
  void ListBlocked(engine::Reply<blockade::ListBlockedResponse> reply);
};

}  // namespace friends
