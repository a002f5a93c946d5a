#pragma once
#include <string_view>

#include "engine/result.h"
#include "shell/neighbours.h"
#include "shell/texts/mobile_localization.h"

namespace shell {

// A short notice at the screen's edge, by its text's key:
//   shell::Toast("NEW_ACCOUNT_FOUND"_text, true, account.Username);
template <class... Arguments>
void Toast(std::string_view key, bool isPositive, Arguments&&... arguments) {
  if (key.empty()) return;
  if (auto* toasts = engine::App::Current().Find<IToasts>())
    toasts->ShowToast(MobileLocalization::Get(key, std::forward<Arguments>(arguments)...), isPositive);
}

// Why a wish has not come true: its own text if it was refused, and else that its answer got lost, when nobody knows.
// Of one that another has replaced there is nothing to say.
template <class T>
const char* WhyNot(const engine::Result<T>& answer, const char* refused) {
  if (answer.Code == engine::Status::Replaced) return "";
  return answer.MayHaveHappened ? "ANSWER_LOST"_text : refused;
}

// How a wish of the player ended:
//   shell::Toast(answer, "FRIEND_REMOVED"_text, "FRIEND_REMOVED_ERROR"_text, name);
template <class T, class... Arguments>
void Toast(const engine::Result<T>& answer, const char* done, const char* refused, Arguments&&... arguments) {
  Toast(answer ? done : WhyNot(answer, refused), answer.Ok, std::forward<Arguments>(arguments)...);
}

}  // namespace shell
