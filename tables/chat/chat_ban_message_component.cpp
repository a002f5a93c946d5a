#include "tables/chat/chat_ban_message_component.h"

#include <chrono>
#include <cmath>

#include "core/table_lobby.h"

namespace tables {

void ChatBanMessageComponent::Show(std::optional<int64_t> until) {
  Hide();
  Set(m_isShown, true);
  if (until) m_counting = Count(*until);
}

void ChatBanMessageComponent::Hide() {
  if (m_counting) std::exchange(m_counting, std::nullopt)->Stop();
  Set(m_timeLeft, QString());
  Set(m_isShown, false);
}

// By the clock on the wall: it goes on while the app sleeps.
engine::Routine ChatBanMessageComponent::Count(int64_t until) {
  const auto left = [until] {
    const std::chrono::duration<double> now = engine::Loop::Current().Utc().time_since_epoch();
    return double(until) - now.count();
  };
  while (left() > 0) {
    Set(m_timeLeft, TimeText(int64_t(std::ceil(left()))));
    co_await engine::RealSeconds(std::min(1.0, left()));
  }
  Set(m_timeLeft, QString());
  Set(m_isShown, false);
  Get<core::F7nBus>().Send(core::OnBanExpiredEvent());
}

std::string ChatBanMessageComponent::TimeText(int64_t seconds) {
  const int64_t days = seconds / 86400, hours = seconds / 3600 % 24, minutes = seconds / 60 % 60;
  std::string text;
  if (days > 0) text += std::to_string(days) + "d ";
  if (!text.empty() || hours > 0) text += std::to_string(hours) + "h ";
  if (!text.empty() || minutes > 0) text += std::to_string(minutes) + "m ";
  return text + std::to_string(seconds % 60) + "s";
}

}  // namespace tables
