#include "bingo/company/bingo_restart_controller.h"

#include <algorithm>
#include <random>

#include "bingo/bingo_service.h"
#include "engine/doors/analytics.h"
#include "rules/chance.h"

namespace bingo {

// A few seconds more or less, so that not all come back at the same moment.
void BingoRestartController::Given(const Arguments& arguments) {
  const int wait = arguments.Seconds + 2 + rules::Chance(std::random_device()()).Below(8);
  m_seconds = std::clamp(wait, std::min(arguments.Seconds, MAX_SECONDS), MAX_SECONDS);
  if (m_seconds <= 5) m_seconds = 7;
  m_most = m_seconds;
}

engine::Routine BingoRestartController::Count() {
  Get<engine::EngineAnalytics>().CustomEvent("server-shutting-down",
                                             {{"userID", Get<BingoService>().Client.Account().User.ID}});
  for (; m_seconds > 0; Set(m_seconds, m_seconds - 1)) co_await engine::RealSeconds(1);
  if (IsClosing()) co_return;
  Get<BingoService>().Enter();
  Unload();
}

}  // namespace bingo
