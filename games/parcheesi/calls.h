#pragma once
#include <deque>
#include <optional>

#include "engine/latest.h"

namespace parcheesi {

// What players call out: one after the other, in their order. A call is a motif, "parcheesi-out"; where somebody has
// spoken it, the language's own clip goes before that.
class Calls : public engine::Owner {
 public:
  ~Calls() { EndLife(); }
  void Say(const std::string& call);
  void Clear();

 private:
  engine::Routine Speak();

  std::deque<std::string> m_calls;
  engine::Latest m_speaking;
};

}  // namespace parcheesi
