#include "portal/rewards/wheel/roulette_controller.h"

#include "portal/chips/purse.h"

namespace portal {

void RouletteController::Awake() {
  if (!SetWheel(m_model.Numbers, m_model.WinnerIndex)) {
    qWarning("[RouletteController] None of the %zu prizes has won: %d", m_model.Numbers.size(), m_model.WinnerIndex);
    ShowLater();
    return Unload();
  }
  for (const int64_t number : m_model.Numbers) m_prizes.append(QString::number(number));
  m_title = TextOf(m_model.Title);
  m_subtitle = TextOf(m_model.Subtitle);
  On("BTN_Spin", [this] { Spin(); });
  On("BTN_Collect", [this] { Collect(); });
}

engine::Routine RouletteController::Collect() {
  if (!m_canCollect) co_return;
  PourChips();
  m_model.CallbackAction();
  co_await engine::Seconds(COLLECT_DELAY);
  Get<Purse>().Add(WonNumber());
  Unload();
}

}  // namespace portal
