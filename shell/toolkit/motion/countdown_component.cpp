#include "shell/toolkit/motion/countdown_component.h"

#include <cmath>
#include <cstdio>

namespace shell {

void CountdownComponent::ActivateCountdown(double seconds, std::function<void()> ended) {
  DeactivateCountdown();
  m_counting = Countdown(engine::Loop::Current().RealTime() + seconds, std::move(ended));
  Q_EMIT changed();
}

void CountdownComponent::DeactivateCountdown() {
  if (!m_counting) return;
  m_counting->Stop();
  m_counting.reset();
  Q_EMIT changed();
}

engine::Routine CountdownComponent::Countdown(double end, std::function<void()> ended) {
  while (true) {
    // A frame seldom falls on the full second.
    const double left = end - engine::Loop::Current().RealTime();
    const auto seconds = int64_t(std::ceil(left - 0.001));
    if (seconds <= 0) break;
    m_text = Format(seconds);
    Q_EMIT changed();
    co_await engine::RealSeconds(left - double(seconds - 1));
  }
  // In a frame of its own: whoever asked for no time at all still gets an answer after the question.
  co_await engine::NextFrame();
  m_counting.reset();
  Q_EMIT changed();
  if (ended) ended();
}

std::string CountdownComponent::Format(int64_t seconds) {
  char text[40];
  const long hours = long(seconds / 3600), minutes = long(seconds / 60 % 60), rest = long(seconds % 60);
  if (seconds >= 3600)
    std::snprintf(text, sizeof text, "%02ld:%02ld:%02ld", hours, minutes, rest);
  else if (seconds >= 60)
    std::snprintf(text, sizeof text, "%02ld:%02ld", minutes, rest);
  else
    std::snprintf(text, sizeof text, "%02ld", rest);
  return text;
}

}  // namespace shell
