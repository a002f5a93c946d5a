#pragma once
#include <optional>

#include "core/event_bus.h"
#include "localportal/accounts/accounts.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "quillongames/api/liveops/liveops.rpc.h"
#include "stage/sign_in.h"

namespace portal {

// For tests without the portal's bar: keeps the player's chips as the bar does.
struct ShownChips : engine::Owner {
  explicit ShownChips(stage::Stage& stage) {
    stage.Get<core::UiBus>().On<OnBalanceUpdated>(this, [&stage](const auto& event) {
      auto& chips = stage.Get<profile::UserSessionData>().Chips;
      chips = event.IsDelta ? chips - event.Balance : event.Balance;
    });
  }
};

// For tests: signs a new player in and keeps the chips that the top bar would show, beside those that the player has.
class TestPurse {
 public:
  explicit TestPurse(stage::Stage& stage) : m_stage(stage) { SignIn(); }

  void SignIn() {
    m_id = std::atoll(stage::SignIn(m_stage).UserId.c_str());
    m_before = Owned();
    m_shown.emplace(m_stage);
  }
  // What came since the sign-in: on the screen, and on the portal.
  int64_t ShownGain() { return m_stage.Get<profile::UserSessionData>().Chips - m_before; }
  int64_t Gain() { return Owned() - m_before; }
  size_t Claims() const { return m_stage.Portal().ArrivalsOf<rpc::LiveOps::Callback>().size(); }

 private:
  int64_t Owned() { return m_stage.Portal().Get<localportal::Accounts>().Find(m_id)->Chips; }

  stage::Stage& m_stage;
  std::optional<ShownChips> m_shown;
  int64_t m_id = 0, m_before = 0;
};

}  // namespace portal
