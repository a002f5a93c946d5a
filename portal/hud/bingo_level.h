#pragma once
#include <cstdint>

#include "engine/app.h"

namespace portal {

// Tells the attribution company when a player reaches level 4: those who do mostly stay.
class BingoLevel4EventLauncher : public engine::Service {
 public:
  BingoLevel4EventLauncher();

 private:
  int32_t m_currentLevel = 0;
};

}  // namespace portal
