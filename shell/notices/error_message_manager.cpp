#include "shell/notices/error_message_manager.h"

namespace shell {
namespace {
constexpr double MessageDuration = 1.0;
}

void ErrorMessageManager::ShowErrorMessage(const std::string& text) {
  m_playing.Stop();
  Set(m_text, QString::fromStdString(text));
  m_playing = Play();
}

engine::Routine ErrorMessageManager::Play() {
  Set(m_isShown, true);
  co_await engine::RealSeconds(FadeDuration() / 1000.0 + MessageDuration);
  Set(m_isShown, false);
}

}  // namespace shell
