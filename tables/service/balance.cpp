#include "tables/service/balance.h"

#include "core/event_bus.h"
#include "engine/app.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "profile/profile_service.h"
#include "profile/wallet.h"

namespace tables {

void ReadBalance(engine::Reply<engine::Nothing> isRead) {
  auto& app = engine::App::Current();
  auto& profiles = app.Get<profile::ProfileService>();
  profile::api::GetProfileRequest request;
  request.set_user_id(app.Get<net::SessionService>().UserId());
  profiles.GetProfile(request, {&profiles, [isRead](const engine::Result<profile::UserProfile>& answer) {
                                  if (!answer || !answer.Data.UserWallet) return isRead.Fail(answer);
                                  engine::App::Current().Get<core::UiBus>().Send(
                                      portal::OnBalanceUpdated{.Balance = profile::ChipsIn(*answer.Data.UserWallet)});
                                  isRead.Succeed({});
                                }});
}

}  // namespace tables
