#pragma once
#include <google/protobuf/any.pb.h>

#include <string>

#include "engine/reply.h"

// What can be asked about a table without sitting at it.
namespace net {

// Whether a pushed event is about this table. One that names no table is.
bool IsEventOfGroup(const google::protobuf::Any& event, const std::string& groupId);

// Whether the table is over for the signed-in player: it cannot be found, or only the player's ghost is left there.
void IsGroupTerminated(const std::string& groupId, engine::Reply<bool> reply);

}  // namespace net
