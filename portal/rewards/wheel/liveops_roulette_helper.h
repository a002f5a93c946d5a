#pragma once
#include <functional>

#include "portal/rewards/wheel/roulette_controller.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace portal {

struct LiveopsRouletteHelper {
  // Shows the wheel, and calls back when its screen has closed; at once if nothing on it has won.
  static void ShowRoulette(const quillongames::api::liveops::ShowRoulette& operation, engine::Owner* owner,
                           std::function<void()> callbackClose);
  static RouletteModel CreateModelFromOperation(const quillongames::api::liveops::ShowRoulette& operation);
};

}  // namespace portal
