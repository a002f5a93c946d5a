#pragma once
#include "localportal/accounts/accounts.h"
#include "net/login_service.h"
#include "profile/user_session_data.h"
#include "quillongames/api/liveops/liveops.rpc.h"
#include "stage/sign_in.h"

namespace portal {

// For tests: signs a new player in and compares the chips that they see with those that they have.
class TestPurse {
 public:
  explicit TestPurse(stage::Stage& stage) : m_stage(stage) { SignIn(); }

  void SignIn() {
    m_id = std::atoll(stage::SignIn(m_stage).UserId.c_str());
    m_before = Owned();
  }
  // What came since the sign-in: on the screen, and on the portal.
  int64_t ShownGain() { return m_stage.Get<profile::UserSessionData>().Chips - m_before; }
  // Somebody else signs in here: what they see come in the seconds after that.
  int64_t GainOfTheNextPlayer() {
    const auto& chips = m_stage.Get<profile::UserSessionData>().Chips;
    m_stage.Get<net::LoginService>().LoginGuest("device-ffffffffffffffffffffffffffffffff", {});
    m_stage.Run({1});
    const int64_t before = chips;
    m_stage.Run({3});
    return chips - before;
  }
  int64_t Gain() { return Owned() - m_before; }
  size_t Claims() const { return m_stage.Portal().ArrivalsOf<rpc::LiveOps::Callback>().size(); }

 private:
  int64_t Owned() { return m_stage.Portal().Get<localportal::Accounts>().Find(m_id)->Chips; }

  stage::Stage& m_stage;
  int64_t m_id = 0, m_before = 0;
};

}  // namespace portal
