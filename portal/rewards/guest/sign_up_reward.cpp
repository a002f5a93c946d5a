#include "portal/rewards/guest/sign_up_reward.h"

#include "core/event_bus.h"
#include "login/new_accounts.h"
#include "login/remembered_account.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/rewards/reward_controller.h"
#include "profile/user_session_data.h"
#include "shell/popup/news.h"

namespace portal {

SignUpReward::SignUpReward() {
  Get<login::NewAccounts>().OnConverted.Add(this, [this] {
    m_player = Get<net::SessionService>().UserId();
    m_chips = Get<profile::UserSessionData>().GetConversionReward(Get<login::RememberedAccount>().Read().Type);
  });
  Get<core::UiBus>().On<OnLobbyInitialized>(this, [this](const auto&) {
    if (m_chips > 0 && Get<net::SessionService>().UserId() == m_player) Show(std::exchange(m_chips, 0));
  });
}

void SignUpReward::Show(int64_t chips) {
  auto& balance = Get<TrueBalance>();
  const RewardModel model{.RewardAmount = chips,
                          .CollectAction = {&balance, [&balance] { balance.Check(); }},
                          .RewardOrigin = RewardOrigin::ConnectAccount};
  const auto prepare = [model, &balance](engine::Scene& scene) {
    balance.LeaveOut(model.RewardAmount);
    engine::Scenes::FindIn<RewardController>(&scene)->Given(model);
  };
  Get<shell::News>().Show(this, core::SceneUtils::RewardScene, prepare,
                          {.Untouched = 1, .When = TheLobbyController::IsAtHome});
}

}  // namespace portal
