#pragma once
#include <cstdint>
#include <optional>

#include "engine/app.h"
#include "engine/latest.h"
#include "engine/scenes.h"

namespace economy {

// Shows the chips of a purchase that no open screen shows, such as one that an earlier run of the app has left behind;
// that a purchase is paid for and its chips come later; and what live-ops has to say after chips have come.
class PendingIAPListener : public engine::Service {
 public:
  PendingIAPListener();

 private:
  void LoadRewardScene(int64_t chips, bool isWanted);
  engine::Routine RunAfterPayment();
  engine::Routine ShowAfterFreeChips();

  engine::Latest m_afterPayment;
  std::optional<engine::SceneOperation> m_onTheirWay;  // tells of chips that come later
};

}  // namespace economy
