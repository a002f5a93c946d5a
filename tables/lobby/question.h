#pragma once
#include "core/navigation.h"
#include "engine/routine.h"
#include "tables/popups/in_game_popup_controller.h"

namespace tables {

enum class PopupAnswer { None, Decline, Success };

// Asks the player in a popup. Beside the two buttons there is a cross, which is no answer.
//   auto question = Question(this, {.title = …, .decline = "NO", .success = "YES"});
//   if ((co_await question).Data == PopupAnswer::Success) …
inline engine::Answer<PopupAnswer> Question(engine::Owner* owner, InGamePopupModel model) {
  return engine::Answer<PopupAnswer>(
      [owner, model = std::move(model)](const engine::Reply<PopupAnswer>& reply) mutable {
        model.DeclineAction = {owner, [reply] { reply.Succeed(PopupAnswer::Decline); }};
        model.SuccessAction = {owner, [reply] { reply.Succeed(PopupAnswer::Success); }};
        model.CloseAction = {owner, [reply] { reply.Succeed(PopupAnswer::None); }};
        engine::App::Current().Get<core::INavigationService>().Open<InGamePopupController>(std::move(model));
      });
}

}  // namespace tables
