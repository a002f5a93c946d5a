#include "portal/hud/purse.h"

#include "core/event_bus.h"
#include "net/session_service.h"
#include "profile/profile_service.h"
#include "profile/user_session_data.h"
#include "profile/wallet.h"

namespace portal {

Purse::Purse() {
  Get<core::UiBus>().On<OnBalanceUpdated>(this, [this](const OnBalanceUpdated& told) {
    if (told.IsDelta || m_isTelling) return;
    m_isUnsure = m_calls > 0;
    for (const auto& share : m_shares) *share = 0;
  });
}

Purse::Share::Share() : m_owed(std::make_shared<int64_t>(0)) {
  auto& shares = engine::App::Current().Get<Purse>().m_shares;
  std::erase_if(shares, [](const auto& share) { return share.use_count() == 1; });
  shares.push_back(m_owed);
}

void Purse::Share::PayOut() {
  auto& app = engine::App::Current();
  if (app.Get<Purse>().m_isUnsure) return app.Get<Purse>().Read();
  if (const int64_t chips = Take()) app.Get<core::UiBus>().Send(OnBalanceUpdated{.Balance = -chips, .IsDelta = true});
}

void Purse::Hear(OnBalanceUpdated told) {
  for (const auto& share : m_shares)
    if (share.use_count() > 1) told.Balance -= *share;
  if (told.Balance == Get<profile::UserSessionData>().Chips) return;
  m_isTelling = true;
  Get<core::UiBus>().Send(told);
  m_isTelling = false;
}

void Purse::Read(engine::Reply<engine::Nothing> isRead) {
  profile::api::GetProfileRequest request;
  request.set_user_id(Get<net::SessionService>().UserId());
  Get<profile::ProfileService>().GetProfile(
      request, {this, [isRead](const engine::Result<profile::UserProfile>& answer) {
                  if (!answer || !answer.Data.UserWallet) return isRead.Fail(answer);
                  Get<core::UiBus>().Send(OnBalanceUpdated{.Balance = profile::ChipsIn(*answer.Data.UserWallet)});
                  isRead.Succeed({});
                }});
}

}  // namespace portal
