#pragma once
#include "engine/loop.h"

namespace bingo {

// A second touch within half a second is the other half of the first, though the first has its answer already.
class Touch {
 public:
  bool IsNew() {
    const double now = engine::Loop::Current().RealTime();
    if (now < m_at + Between) return false;
    m_at = now;
    return true;
  }

 private:
  static constexpr double Between = 0.5;  // seconds
  double m_at = -Between;
};

}  // namespace bingo
