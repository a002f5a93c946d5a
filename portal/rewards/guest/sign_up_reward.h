#pragma once
#include "engine/app.h"

namespace portal {

// Shows the chips that a guest gets for signing up. The account has them already when the app starts anew, so the bar
// leaves them out from when they are shown until the player collects them.
class SignUpReward : public engine::Service {
 public:
  SignUpReward();

 private:
  void Show(int64_t chips);

  int64_t m_chips = 0;
  std::string m_player;  // whose they are: somebody else may sign in next
};

}  // namespace portal
