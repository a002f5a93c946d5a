#pragma once
#include "engine/device.h"

namespace shell {

enum class NetworkType { LAN = 0, Mobile = 1, Disconnected = 2 };

// The kind of network that the device is in.
inline NetworkType GetConnection() {
  switch (engine::App::Current().Get<engine::Device>().Reach()) {
    case engine::Reach::LocalNetwork:
      return NetworkType::LAN;
    case engine::Reach::MobileData:
      return NetworkType::Mobile;
    default:
      return NetworkType::Disconnected;
  }
}

}  // namespace shell
