#pragma once
#include <cstdint>
#include <string>

#include "core/described.h"
#include "engine/web.h"

namespace slots {

// Who asks the platform: what calls tell of the player and their device. Each call names only what it needs.
struct Session {
  std::string Id, Version;              // "sessionid", "ver"
  std::string UserId, PublicId, Token;  // on the platform, and the portal's own session
  std::string LevelName;
  std::string DeviceId, Brand, Platform;

  // How most calls begin.
  engine::WebPairs And(engine::WebPairs more = {}) const {
    more.insert(more.begin(), {{"sessionid", Id}, {"ver", Version}});
    return more;
  }
  // How the others do.
  engine::WebPairs Only(engine::WebPairs more = {}) const {
    more.insert(more.begin(), {"sessionid", Id});
    return more;
  }
};

// The answer of calls that only do something.
struct Done {
  FIELDS()
};

}  // namespace slots
