#include "portal/rewards/wheel/liveops_roulette_helper.h"

#include "core/navigation.h"
#include "portal/chips/true_balance.h"

namespace portal {

void LiveopsRouletteHelper::ShowRoulette(const quillongames::api::liveops::ShowRoulette& operation) {
  engine::App::Current().Get<core::INavigationService>().Open<RouletteController>(core::SceneUtils::RouletteScene,
                                                                                  CreateModelFromOperation(operation));
}

RouletteModel LiveopsRouletteHelper::CreateModelFromOperation(
    const quillongames::api::liveops::ShowRoulette& operation) {
  RouletteModel model{.Title = operation.title(), .Subtitle = operation.subtitle()};
  for (const auto& value : operation.values()) model.Numbers.push_back(value.economic_resource().amount());
  if (operation.winner_position() < model.Numbers.size()) model.WinnerIndex = int(operation.winner_position());
  if (!operation.buttons().empty() && operation.buttons(0).has_callback_request()) {
    auto& balance = engine::App::Current().Get<TrueBalance>();
    const int64_t won = model.WinnerIndex < 0 ? 0 : model.Numbers[size_t(model.WinnerIndex)];
    model.CallbackAction = {
        &balance, [&balance, won, request = operation.buttons(0).callback_request()] { balance.Claim(request, won); }};
  }
  return model;
}

}  // namespace portal
