#pragma once
#include <cstdint>
#include <string>

#include "engine/web.h"

namespace slots {

// Who asks the platform: what calls tell of the player and their device. Each call names only what it needs.
struct Session {
  std::string Id, Version;              // "sessionid", "ver"
  std::string UserId, PublicId, Token;  // on the platform, and the portal's own session
  int32_t Level = 0;
  std::string DeviceId;

  // How most calls begin.
  engine::WebPairs And(engine::WebPairs more) const {
    more.insert(more.begin(), {{"sessionid", Id}, {"ver", Version}});
    return more;
  }
};

}  // namespace slots
