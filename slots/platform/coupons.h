#pragma once
#include "engine/latest.h"
#include "slots/platform/platform.h"

namespace slots {

// A code that brings chips, once for each account: the console's command "coupon" takes it.
class Coupons : public engine::Service {
 public:
  Coupons();

 private:
  engine::Routine Redeem(std::string code);

  engine::Latest m_redeeming;
  // The last one, if nobody knows what has become of it: written again, it is still the same wish.
  std::string m_code;
  Platform::Wish m_wish;
};

}  // namespace slots
