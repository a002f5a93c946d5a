#include "tables/chat/chat_ban_message_component.h"

#include <chrono>
#include <cmath>

#include "core/table_lobby.h"
#include "tables/popups/time_left.h"

namespace tables {

void ChatBanMessageComponent::Show(std::optional<int64_t> until) {
  Hide();
  Set(m_isShown, true);
  if (until) m_counting = Count(*until);
}

void ChatBanMessageComponent::Hide() {
  m_counting.Stop();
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
    Set(m_timeLeft, TimeLeft(int64_t(std::ceil(left()))));
    co_await engine::RealSeconds(std::min(1.0, left()));
  }
  Set(m_timeLeft, QString());
  Set(m_isShown, false);
  Get<core::F7nBus>().Send(core::OnBanExpiredEvent());
}

}  // namespace tables
