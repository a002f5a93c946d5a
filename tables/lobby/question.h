#pragma once
#include "core/navigation.h"
#include "engine/routine.h"
#include "tables/popups/in_game_popup_controller.h"

namespace tables {

enum class PopupAnswer { None, Decline, Success };

// Asks the player in a popup, which goes with the routine that asks. Beside the two buttons there is a cross, which is
// no answer.
//   auto question = Question(this, {.title = …, .decline = "NO", .success = "YES"});
//   if ((co_await question).Data == PopupAnswer::Success) …
class Question : public engine::Answer<PopupAnswer> {
 public:
  Question(engine::Owner* owner, InGamePopupModel model)
      : Answer([this, owner, model = std::move(model)](const engine::Reply<PopupAnswer>& reply) mutable {
          model.DeclineAction = {owner, [reply] { reply.Succeed(PopupAnswer::Decline); }};
          model.SuccessAction = {owner, [reply] { reply.Succeed(PopupAnswer::Success); }};
          model.CloseAction = {owner, [reply] { reply.Succeed(PopupAnswer::None); }};
          m_popup =
              engine::App::Current().Get<core::INavigationService>().Open<InGamePopupController>(std::move(model));
        }) {}
  Question(const Question&) = delete;
  ~Question() {
    if (!engine::App::IsRunning()) return;
    auto& scenes = engine::App::Current().Get<engine::Scenes>();
    m_popup.Then(&scenes, [&scenes, popup = m_popup] {
      if (auto* scene = popup.Loaded()) scenes.Unload(*scene);
    });
  }

 private:
  engine::SceneOperation m_popup;
};

}  // namespace tables
