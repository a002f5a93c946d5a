#pragma once
#include <map>
#include <string>
#include <vector>

#include "localportal/portal.h"
#include "quillongames/api/social/bans/bans.pb.h"

namespace localportal {

// Players whom a moderator has banned from the portal's chats, by their ids. They end with the process.
struct ChatBans {
  explicit ChatBans(Portal&) {}
  std::map<std::string, std::vector<quillongames::api::social::bans::Ban>> Of;
};

}  // namespace localportal
