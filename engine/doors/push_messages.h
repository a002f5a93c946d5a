#pragma once
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"

namespace engine {

// Messages that the backend sends to the device while the app is closed.
class PushMessages : public Service {
 public:
  // Names this installation to the backend; empty where no messages can come. Never logged.
  virtual void GetToken(Reply<std::string> reply) = 0;
};

class PlayPushMessages : public PushMessages, public Recorder {
 public:
  void GetToken(Reply<std::string> reply) override;
  Result<std::string> Token = Result<std::string>::Success({});
};

}  // namespace engine
