#pragma once
#include <optional>

#include "core/navigation.h"
#include "engine/routine.h"
#include "shell/popup/question_controller.h"

namespace shell {

// Asks the player, or tells them what they should read. It goes with whoever hears the answers:
//   shell::Ask({.title = "EXIT", .decline = "NO", .success = "YES", .SuccessAction = {this, [this] { Leave(); }}});
inline engine::SceneOperation Ask(QuestionModel model) {
  return engine::App::Current().Get<core::INavigationService>().Open<QuestionController>(std::move(model));
}

// Takes a question back, if there is one; also while it is still on its way.
inline void TakeBack(const std::optional<engine::SceneOperation>& question) {
  if (!question) return;
  question->Then(&engine::App::Current().Get<engine::Scenes>(), [asked = *question] {
    if (auto* open = engine::Scenes::FindIn<QuestionController>(asked.Loaded())) open->Unload();
  });
}

enum class PopupAnswer { None, Decline, Success };

// The same for a routine, which the question goes with. Beside the two buttons there is a cross, which is no answer.
//   auto question = shell::Question(this, {.title = …, .decline = "NO", .success = "YES"});
//   if ((co_await question).Data == shell::PopupAnswer::Success) …
class Question : public engine::Answer<PopupAnswer> {
 public:
  Question(engine::Owner* owner, QuestionModel model)
      : Answer([this, owner, model = std::move(model)](const engine::Reply<PopupAnswer>& reply) mutable {
          model.DeclineAction = {owner, [reply] { reply.Succeed(PopupAnswer::Decline); }};
          model.SuccessAction = {owner, [reply] { reply.Succeed(PopupAnswer::Success); }};
          model.CloseAction = {owner, [reply] { reply.Succeed(PopupAnswer::None); }};
          m_popup = Ask(std::move(model));
        }) {}
  Question(const Question&) = delete;
  ~Question() {
    if (engine::App::IsRunning()) TakeBack(m_popup);
  }

 private:
  std::optional<engine::SceneOperation> m_popup;
};

}  // namespace shell
