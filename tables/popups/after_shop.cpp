#include "tables/popups/after_shop.h"

#include "core/event_bus.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "profile/user_session_data.h"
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
  const auto then = [stay](std::function<void()> next) {
    return [next = std::move(next), stay](const engine::Result<bool>& mayGo) {
      if (mayGo.Data)
        next();
      else if (stay)
        stay();
    };
  };
  const auto ask = [this, table, sits = then(std::move(sit))] { Get<Entrance>().AskForOldSeat(table, {this, sits}); };
  const auto pay = [this, chips, ask, stay] { Do(chips, ask, stay); };
  if (Get<profile::UserSessionData>().Chips >= chips) return pay();
  Get<Entrance>().TakeOldPrize(table, {this, then(pay)});  // with which it may suffice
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
