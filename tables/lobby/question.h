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
      : Answer([owner, model = std::move(model)](const engine::Reply<PopupAnswer>& reply) mutable {
          model.DeclineAction = {owner, [reply] { reply.Succeed(PopupAnswer::Decline); }};
          model.SuccessAction = {owner, [reply] { reply.Succeed(PopupAnswer::Success); }};
          model.CloseAction = {owner, [reply] { reply.Succeed(PopupAnswer::None); }};
          engine::App::Current().Get<core::INavigationService>().Open<InGamePopupController>(std::move(model));
        }) {}
  Question(const Question&) = delete;
  ~Question() {
    if (m_isOpen && engine::App::IsRunning())
      engine::App::Current().Get<engine::Scenes>().Unload(InGamePopupController::SceneName);
  }
  bool await_suspend(std::coroutine_handle<engine::Routine::Promise> waiting) {
    m_isOpen = true;
    return Answer::await_suspend(waiting);
  }
  engine::Result<PopupAnswer> await_resume() {
    m_isOpen = false;
    return Answer::await_resume();
  }

 private:
  bool m_isOpen = false;
};

}  // namespace tables
