#include "tables/popups/after_shop.h"

#include "core/event_bus.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "tables/lobby/lobbies_controller.h"
#include "tables/popups/out_of_chips_popup_controller.h"

namespace tables {

AfterShop::AfterShop() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnIAPRewardCollected>(this, [this](const auto&) { Retry(); });
  bus.On<portal::OnHourlyBonusCollectedFinished>(this, [this](const auto&) { Retry(); });
  bus.On<OnOutOfChipsPopupClosed>(this, [this](const auto&) { Forget(); });
  bus.On<portal::OnPaymentsPopupClosed>(this, [this](const auto&) { Forget(); });
}

void AfterShop::Do(int64_t chips, std::function<void()> action, std::function<void()> forgotten) {
  if (LobbiesController::CanAfford(chips)) return action();
  m_chips = chips;
  m_action = std::move(action);
  m_forgotten = std::move(forgotten);
}

void AfterShop::SitDown(int64_t chips, const std::string& table, std::function<void()> sit,
                        std::function<void()> stay) {
  const auto go = [sit = std::move(sit), stay](const engine::Result<bool>& mayGo) {
    if (mayGo.Data)
      sit();
    else if (stay)
      stay();
  };
  Do(
      chips,
      [this, table, go] {
        Get<Entrance>().AskForOldSeat(table, {this, go});
      },
      stay);
}

void AfterShop::Retry() {
  if (auto action = std::exchange(m_action, nullptr))
    Do(m_chips, std::move(action), std::exchange(m_forgotten, nullptr));
}

void AfterShop::Forget() {
  m_action = nullptr;
  if (const auto forgotten = std::exchange(m_forgotten, nullptr)) forgotten();
}

}  // namespace tables
