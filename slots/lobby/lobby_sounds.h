#pragma once
#include <string>

#include "engine/app.h"

namespace slots {

// The sounds that the lobby and all machines share. They come in a bundle; until it is there, nothing is heard.
class LobbySounds : public engine::Service {
 public:
  LobbySounds();
  void Play(const std::string& clip) const;
};

}  // namespace slots
