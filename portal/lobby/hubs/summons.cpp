#include "portal/lobby/hubs/summons.h"

#include <cmath>

#include "engine/key_fence.h"
#include "engine/scenes.h"
#include "portal/lobby/hubs/toasts_controller.h"

namespace portal {

void Summons::Call(double seconds, std::function<std::string(int left)> words) {
  m_calling = Tell(engine::Loop::Current().RealTime() + seconds, std::move(words));
}

bool Summons::IsSeen() const {
  const auto& fences = Get<engine::KeyFences>();
  return m_isTable ? fences.LetPlay(m_game) : fences.LetSee(m_game);
}

engine::Routine Summons::Tell(double end, std::function<std::string(int left)> words) {
  constexpr double Beat = 0.5;
  static_assert(Beat < ToastsController::SecondsOfCall);
  auto& scenes = Get<engine::Scenes>();
  const auto lead = [this, life = LifeOf()] {
    // The last notice outlives its call by a moment, in which something else may have come to be read.
    if (!life.Ended() && m_calling.IsRunning()) m_leading = Get<engine::KeyFences>().GoBackTo(&m_game, m_isTable);
  };
  for (bool isTold = false;;) {
    co_await engine::RealSeconds(Beat);  // what is over by then needs nobody
    const double left = end - engine::Loop::Current().RealTime();
    if (left <= 0) co_return;
    if (m_leading.IsRunning() || IsSeen()) continue;
    if (!std::exchange(isTold, true)) scenes.Window().alert(0);
    const auto* shown = scenes.FindComponent<ToastsController>();
    if (shown && !shown->IsCall()) continue;  // another notice is being read
    // What GoBackTo would leave open has no button above it.
    const auto* top = Get<engine::KeyFences>().Holding();
    const bool mayLead = !top || (!top->IsWritten() && top->HearsBack());
    ToastsController::ShowInstead({.Text = words(int(std::ceil(left))),
                                   .Claimed = mayLead ? std::function<void()>(lead) : nullptr,
                                   .IsCall = true});
  }
}

}  // namespace portal
