#pragma once
#include <string_view>

#include "shell/neighbours.h"
#include "shell/texts/mobile_localization.h"

namespace shell {

// A short notice at the screen's edge, by its text's key:
//   shell::Toast("NEW_ACCOUNT_FOUND"_text, true, account.Username);
template <class... Arguments>
void Toast(std::string_view key, bool isPositive, Arguments&&... arguments) {
  if (auto* toasts = engine::App::Current().Find<IToasts>())
    toasts->ShowToast(MobileLocalization::Get(key, std::forward<Arguments>(arguments)...), isPositive);
}

}  // namespace shell
