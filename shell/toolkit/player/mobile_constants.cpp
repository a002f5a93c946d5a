#include "shell/toolkit/player/mobile_constants.h"

#include <algorithm>

#include "net/session_service.h"
#include "shell/texts/mobile_localization.h"

namespace shell {

std::string MobileConstants::GetDisplayUsername() {
  const auto& session = engine::App::Current().Get<net::SessionService>();
  return session.IsGuest() && !session.Username().empty() ? MobileLocalization::Get("LOGIN_GUEST") : session.Username();
}

bool MobileUtils::ContainsAnySymbol(std::string_view text) {
  return !std::all_of(text.begin(), text.end(),
                      [](char c) { return (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); });
}

}  // namespace shell
