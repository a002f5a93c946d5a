#include "portal/rewards/wheel/liveops_roulette_helper.h"

#include "core/navigation.h"
#include "liveops/live_ops_service.h"

namespace portal {

void LiveopsRouletteHelper::ShowRoulette(const quillongames::api::liveops::ShowRoulette& operation,
                                         engine::Owner* owner, std::function<void()> callbackClose) {
  auto& navigation = engine::App::Current().Get<core::INavigationService>();
  navigation.LoadScene(core::SceneUtils::RouletteScene,
                       [model = CreateModelFromOperation(operation), owner, life = owner->LifeOf(),
                        closed = std::move(callbackClose)](engine::Scene& scene) {
                         auto* roulette = engine::Scenes::FindIn<RouletteController>(&scene);
                         if (!roulette) return;
                         roulette->Given(model);
                         if (!life.Ended()) roulette->OnModuleClosed(owner, closed);
                       });
}

RouletteModel LiveopsRouletteHelper::CreateModelFromOperation(
    const quillongames::api::liveops::ShowRoulette& operation) {
  RouletteModel model{.Title = operation.title(), .Subtitle = operation.subtitle()};
  for (const auto& value : operation.values()) model.Numbers.push_back(value.economic_resource().amount());
  if (operation.winner_position() < model.Numbers.size()) model.WinnerIndex = int(operation.winner_position());
  if (!operation.buttons().empty() && operation.buttons(0).has_callback_request()) {
    auto& liveOps = engine::App::Current().Get<liveops::LiveOpsService>();
    model.CallbackAction = {&liveOps, [&liveOps, request = operation.buttons(0).callback_request()] {
                              liveOps.SendCallbackRequest(request);
                            }};
  }
  return model;
}

}  // namespace portal
