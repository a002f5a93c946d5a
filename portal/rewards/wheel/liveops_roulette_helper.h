#pragma once
#include "portal/rewards/wheel/roulette_controller.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace portal {

struct LiveopsRouletteHelper {
  static void ShowRoulette(const quillongames::api::liveops::ShowRoulette& operation);
  static RouletteModel CreateModelFromOperation(const quillongames::api::liveops::ShowRoulette& operation);
};

}  // namespace portal
