#pragma once
#include <string>

#include "engine/app.h"
#include "engine/reply.h"

namespace core {

// Sends the app's log to those who build it. The debug tools provide it.
class ILogUploader : public engine::Service {
 public:
  virtual void SendLog(const std::string& userReport, engine::Reply<engine::Nothing> onComplete) = 0;
};

}  // namespace core
