#pragma once
#include <map>

#include "slots/platform/platform.h"

namespace slots {

// The steps of the missions that pay by themselves: the wheel and the chest. An answer that nobody has seen is asked
// for again, whenever the map opens next.
class Steps : public engine::Service {
 public:
  Steps();
  void Play(int64_t step, engine::Reply<PlayEventItem::Answer::Prize> reply);
  bool IsOwed(int64_t step) const { return m_wishes.contains(step); }

 private:
  std::map<int64_t, Platform::Wish> m_wishes;
};

}  // namespace slots
