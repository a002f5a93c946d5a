#include "slots/platform/coupons.h"

#include "core/event_bus.h"
#include "diagnostics/tools/game_console.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "shell/notices/toast.h"
#include "shell/texts/numbers.h"
#include "shell/texts/text_table.h"
#include "slots/platform/account.h"

namespace slots {

using diagnostics::GameConsole, diagnostics::GameConsoleErrors;
using shell::operator""_text;

Coupons::Coupons() {
  Get<GameConsole>().AddCommand(this, {.Command = "coupon",
                                       .HelpText = "coupon CODE: gives you the chips of a coupon",
                                       .ExecuteCommand =
                                           [this](const std::vector<std::string>& words) {
                                             if (words.size() != 2) return GameConsoleErrors::WrongNumberOfArguments;
                                             if (m_redeeming.IsRunning())
                                               return GameConsoleErrors::ErrorWhileTryToExecuteCommand;
                                             m_redeeming = Redeem(words[1]);
                                             return GameConsoleErrors::Ok;
                                           },
                                       .CloseConsoleAfterSuccessExecution = true});
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    m_redeeming.Stop();
    m_code.clear();
  });
}

// Refusals tell a balance, too: only the account's own counts.
engine::Routine Coupons::Redeem(std::string code) {
  if (code != std::exchange(m_code, code)) m_wish = Platform::NewWish();
  auto& platform = Get<Platform>();
  const auto told = co_await engine::Answer<RedeemCoupon::Answer>(
      [&](engine::Reply<RedeemCoupon::Answer> reply) { platform.Ask(RedeemCoupon{code}, std::move(reply), m_wish); });
  const bool isInDoubt = !told && Platform::IsInDoubt(told.Code);
  if (!isInDoubt) m_code.clear();
  const bool isPaid = told && told.Data.RedeemResult == 0;
  const auto user = co_await platform.Ask(GetBrandUserInfo{});
  if (user)
    Get<Account>().Take(user.Data);
  else if (isPaid)
    Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = told.Data.UpdatedBalance});
  if (isPaid)
    shell::Toast("SLOTS_COUPON"_text, true, shell::ToQuantityFormatString(told.Data.CouponValue));
  else
    shell::Toast(isInDoubt ? "SLOTS_STEP_LOST"_text : "SLOTS_COUPON_REFUSED"_text, false);
}

}  // namespace slots
