#pragma once
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"

namespace engine {

// Facebook's dialog in which a player sends friends a request, for example with a gift. Without recipients the player
// chooses them there. An answer that was cancelled has the code Cancelled.
class RequestDialogDoor : public Service {
 public:
  virtual void Ask(const std::string& message, const std::vector<std::string>& recipients, Reply<Nothing> reply) = 0;
};

// The stand-in sends at once, unless told otherwise.
class PlayRequestDialog : public RequestDialogDoor, public Recorder {
 public:
  void Ask(const std::string& message, const std::vector<std::string>& recipients, Reply<Nothing> reply) override;
  Status NextAnswer = Status::Ok;
};

}  // namespace engine
