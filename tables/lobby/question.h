#pragma once
#include "core/navigation.h"
#include "engine/routine.h"
#include "tables/popups/in_game_popup_controller.h"

namespace tables {

enum class Choice { None, Decline, Success };

// Asks the player in a popup: `if (co_await Question(this, {.title = …, .decline = "NO", .success = "YES"}) == …)`.
// Beside the two buttons there is a cross, which is no answer.
inline engine::Answer<Choice> Question(engine::Owner* owner, InGamePopupModel model) {
  return engine::Answer<Choice>([owner, model = std::move(model)](const engine::Reply<Choice>& reply) mutable {
    model.DeclineAction = {owner, [reply] { reply.Succeed(Choice::Decline); }};
    model.SuccessAction = {owner, [reply] { reply.Succeed(Choice::Success); }};
    model.CloseAction = {owner, [reply] { reply.Succeed(Choice::None); }};
    engine::App::Current().Get<core::INavigationService>().Open<InGamePopupController>(InGamePopupController::SceneName,
                                                                                       std::move(model));
  });
}

}  // namespace tables
