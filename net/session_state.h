#pragma once
#include <string>

#include "engine/app.h"

namespace net {

// Who is signed in, as the calls need it. The session service keeps it.
struct SessionState : engine::Service {
  std::string Token;
  std::string Id;
};

}  // namespace net
