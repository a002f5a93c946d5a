#include "localportal/klavion/coupons.h"

namespace localportal {
namespace {

const Serves slotsCoupons([](Portal& portal) {
  auto& coupons = portal.Get<Coupons>();
  auto& accounts = portal.Get<Accounts>();
  portal.Get<Klavion>().On("/Coupon/RedeemCoupon/",
                           [&](const Account& who, const Klavion::Form& form) -> Klavion::Json {
                             const auto result = coupons.Redeem(who.Id, form["cc"]);
                             const int64_t chips = result == Coupons::Paid ? coupons.Chips.at(form["cc"]) : 0;
                             return {{"ResultCode", 0},
                                     {"RedeemResult", int(result)},
                                     {"CouponValue", chips},
                                     {"UpdatedBalance", chips ? *accounts.Pay(who.Id, chips) : 0}};
                           });
});

}  // namespace

Coupons::Coupons(Portal& portal) : m_database(portal.Get<Database>()) {
  m_database.Run("CREATE TABLE IF NOT EXISTS slots_coupons (account INTEGER, code TEXT, PRIMARY KEY (account, code))");
}

Coupons::Result Coupons::Redeem(int64_t account, const std::string& code) {
  if (!Chips.contains(code)) return Unknown;
  if (!m_database.Ask("SELECT 1 FROM slots_coupons WHERE account = ? AND code = ?", {account, code}).empty())
    return HadBefore;
  m_database.Run("INSERT INTO slots_coupons VALUES (?, ?)", {account, code});
  return Paid;
}

}  // namespace localportal
