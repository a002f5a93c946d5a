#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "core/event_bus.h"
#include "engine/app.h"
#include "portal/events.h"
#include "profile/user_session_data.h"

namespace slots {

// The player's chips while machines play. A balance that the platform tells is shown at once, without what machines
// have not shown yet. That comes on top of it later, whatever others have paid by then.
class Purse : public engine::Service {
 public:
  using Share = std::shared_ptr<int64_t>;

  Purse() {
    Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [this](const portal::OnBalanceUpdated& told) {
      if (told.IsDelta || m_isTelling) return;
      for (const Share& share : m_shares) *share = 0;  // who else tells a balance tells all of it
    });
  }
  ~Purse() override { EndLife(); }

  Share NewShare() { return m_shares.emplace_back(std::make_shared<int64_t>(0)); }
  void Hear(int64_t balance) {
    std::erase_if(m_shares, [](const Share& share) { return share.use_count() == 1; });
    for (const Share& share : m_shares) balance -= *share;
    if (balance == Get<profile::UserSessionData>().Chips) return;
    m_isTelling = true;
    Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = balance});
    m_isTelling = false;
  }

 private:
  std::vector<Share> m_shares;
  bool m_isTelling = false;
};

}  // namespace slots
