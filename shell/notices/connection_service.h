#pragma once
#include "engine/app.h"
#include "engine/reply.h"

namespace shell {

// Finds out whether the internet can be reached at all, whatever the portal does.
class ConnectionService : public engine::Service {
 public:
  // True if any server answered, be it with an error.
  void CheckConnection(engine::Owner* owner, std::function<void(bool isConnected)> result);
};

}  // namespace shell
