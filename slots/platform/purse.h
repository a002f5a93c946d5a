#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/app.h"

namespace slots {

// What the player's chips come to while several machines play: the last balance that anybody has heard, without what
// machines have not shown yet.
class Purse : public engine::Service {
 public:
  using Share = std::shared_ptr<int64_t>;
  Share NewShare() { return m_shares.emplace_back(std::make_shared<int64_t>(0)); }
  int64_t Balance = 0;
  int64_t Shown() {
    std::erase_if(m_shares, [](const Share& share) { return share.use_count() == 1; });
    int64_t shown = Balance;
    for (const Share& share : m_shares) shown -= *share;
    return shown;
  }

 private:
  std::vector<Share> m_shares;
};

}  // namespace slots
