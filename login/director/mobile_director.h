#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/app.h"
#include "engine/signal.h"
#include "login/director/screens.h"
#include "login/director/state_provider.h"

namespace login {

// Signs the player in by hand when no account does so by itself: shows the main screen, and one other at a time above
// it, until somebody is signed in.
class MobileDirector : public engine::Service, public IMobileDirectorStateProvider {
 public:
  MobileDirector();
  ~MobileDirector() override;

  // Begins with the main screen, or with the new password if a link from the portal's letter asks for one.
  void Show();
  void Hide();
  engine::Signal<> OnLoginComplete;

  MobileDirectorStatus Status() const { return m_currentStatus; }

 private:
  MobileDirectorStatus m_currentStatus = MobileDirectorStatus::IdleStatus;
};

}  // namespace login
