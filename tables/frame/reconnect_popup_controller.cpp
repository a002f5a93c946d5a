#include "tables/frame/reconnect_popup_controller.h"

#include <algorithm>
#include <numeric>

#include "core/event_bus.h"
#include "shell/texts/text_table.h"
#include "tables/service/group_service.h"

namespace tables {

using shell::operator""_text;

void ReconnectPopupController::Awake() {
  auto& bus = Get<core::F7nBus>();
  bus.On<OnConnectionLostEvent>(this, [this](const auto&) { Lost(); });
  bus.On<OnReconnectedEvent>(this, [this](const auto&) {
    if (m_isShown) Fill(ReconnectingPhaseMaxPercentage, ReconnectingPhaseMaxPercentage, 0);
  });
  bus.On<OnAttemptingSyncEvent>(this, [this](const OnAttemptingSyncEvent& event) { Attempt(event.AttemptIndex); });
  bus.On<OnTerminatedEvent>(this, [this](const auto&) { Hide(); });
  bus.On<OnGroupTerminatedEvent>(this, [this](const auto&) { Hide(); });
}

void ReconnectPopupController::Update(double) {
  if (!m_isShown) return;
  const double now = engine::Loop::Current().RealTime();
  const double share = m_seconds > 0 ? std::clamp((now - m_start) / m_seconds, 0.0, 1.0) : 1;
  Set(m_value, m_from + (m_to - m_from) * share);
}

void ReconnectPopupController::Fill(double from, double to, double seconds) {
  if (m_ending) std::exchange(m_ending, std::nullopt)->Stop();
  m_from = from;
  m_to = to;
  m_seconds = seconds;
  m_start = engine::Loop::Current().RealTime();
}

void ReconnectPopupController::Lost() {
  if (m_isShown && !m_ending) return;  // a line that breaks again while the bar closes is a new loss
  Fill(0, ReconnectingPhaseMaxPercentage, ReconnectingPhaseDefaultDuration);
  Set(m_text, "RECONNECT_POPUP_PHASE_RECONNECTING"_text);
  Set(m_isShown, true);
}

void ReconnectPopupController::Attempt(int index) {
  const auto& waits = Get<GroupService>().GetTimeoutIntervals();
  if (!m_isShown || index < 0 || size_t(index) >= waits.size()) return;
  const double total = std::accumulate(waits.begin(), waits.end(), 0.0);
  const double before = std::accumulate(waits.begin(), waits.begin() + index, 0.0);
  const auto at = [&](double seconds) {
    return ReconnectingPhaseMaxPercentage +
           (SyncingPhaseMaxPercentage - ReconnectingPhaseMaxPercentage) * seconds / total;
  };
  const double wait = waits[size_t(index)];
  Fill(at(before), at(before + wait), wait * 1.1);
  m_first = index + 1;
  m_second = int(waits.size());
  m_text = QString::fromLatin1("RECONNECT_POPUP_PHASE_SYNCING"_text);
  Q_EMIT changed();
}

void ReconnectPopupController::StartRefreshingPhase(double refreshDelay) {
  if (!m_isShown) return;
  Fill(SyncingPhaseMaxPercentage, 1, refreshDelay);
  m_ending = Count(int(refreshDelay));
}

engine::Routine ReconnectPopupController::Count(int from) {
  for (int left = from; left > 0; --left) {
    m_first = left;
    m_text = QString::fromLatin1("RECONNECT_POPUP_PHASE_REFRESHING"_text);
    Q_EMIT changed();
    co_await engine::RealSeconds(1);
  }
}

void ReconnectPopupController::Hide() {
  if (!m_isShown) return;
  Fill(m_value, 1, HidePopupDelay);
  m_ending = Close();
}

engine::Routine ReconnectPopupController::Close() {
  co_await engine::RealSeconds(HidePopupDelay);
  m_ending.reset();
  Set(m_isShown, false);
}

}  // namespace tables
