#include "portal/rewards/guest/sign_up_reward.h"

#include "core/event_bus.h"
#include "login/new_accounts.h"
#include "login/remembered_account.h"
#include "portal/hud/true_balance.h"
#include "portal/lobby/lobby_events.h"
#include "portal/rewards/reward_controller.h"
#include "profile/user_session_data.h"
#include "shell/popup/news.h"

namespace portal {

SignUpReward::SignUpReward() {
  Get<login::NewAccounts>().OnConverted.Add(this, [this] {
    m_chips = Get<profile::UserSessionData>().GetConversionReward(Get<login::RememberedAccount>().Read().Type);
  });
  Get<core::UiBus>().On<OnLobbyInitialized>(this, [this](const auto&) {
    auto& session = Get<profile::UserSessionData>();
    const int64_t chips = std::exchange(m_chips, 0);
    if (chips <= 0 || session.Chips < chips) return;
    session.Chips -= chips;
    Show(chips);
  });
}

void SignUpReward::Show(int64_t chips) {
  auto& balance = Get<TrueBalance>();
  Get<shell::News>().Show<RewardController>(this,
                                            {.RewardAmount = chips,
                                             .CollectAction = {&balance, [&balance] { balance.Check(); }},
                                             .RewardOrigin = RewardOrigin::ConnectAccount},
                                            {.Untouched = 1});
}

}  // namespace portal
