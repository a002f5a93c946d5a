#include "core/clock_service.h"

#include "engine/guard.h"
#include "engine/loop.h"

namespace core {

ClockService::ClockService() {
  engine::Loop::Current().Each(engine::Phase::Routines, this, [this] { Tick(); });
  engine::App::Current().AtQuit(this, [this] { m_hasQuit = true; });
}

uint32_t ClockService::DelayCall(engine::Owner* owner, std::function<void()> action, double seconds) {
  m_calls.push_back({m_nextId, seconds, owner->LifeOf(), std::move(action)});
  return m_nextId++;
}

void ClockService::RemoveDelayCall(uint32_t id) {
  if (std::erase_if(m_calls, [id](const auto& call) { return call.Id == id; }) == 0)
    qWarning("Delayed call with Id:%u not found", id);
}

void ClockService::Tick() {
  if (m_hasQuit) return;
  const double seconds = engine::Loop::Current().FrameTime();
  UpdateEvent(seconds);
  UpdateDelayedCalls(seconds);
}

void ClockService::UpdateDelayedCalls(double seconds) {
  std::vector<uint32_t> due;
  for (auto& call : m_calls)
    if ((call.Remaining -= seconds) <= 1e-9) due.push_back(call.Id);
  for (auto id = due.rbegin(); id != due.rend(); ++id) {
    // An action may have removed this one.
    const auto found = std::find_if(m_calls.begin(), m_calls.end(), [&](const auto& call) { return call.Id == *id; });
    if (found == m_calls.end()) continue;
    const auto call = std::move(*found);
    m_calls.erase(found);
    if (!call.Life.Ended()) engine::Guarded("Delayed call", call.Action);
  }
}

}  // namespace core
