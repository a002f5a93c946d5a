#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "engine/reply.h"

namespace tables {

// Somebody whom the player could ask to their table now.
struct OnlineFriend {
  std::string UserId, Username, PictureUrl;
  std::string Playing;  // the game's name; empty in the lobby
  std::string GroupId;  // their table
  FIELDS(UserId, Username, PictureUrl, Playing, GroupId)
};

// The player's friends, as tables need them. The room that knows who is online provides it.
class ITableFriends : public engine::Service {
 public:
  // Those who may be disturbed.
  virtual std::vector<OnlineFriend> Online() const = 0;
  // To the current table, to this seat; as a partner, if the table has pairs.
  virtual void InvitePlayerToTable(const std::string& userId, int position, bool isAlly,
                                   engine::Reply<engine::Nothing> reply) = 0;
};

}  // namespace tables
