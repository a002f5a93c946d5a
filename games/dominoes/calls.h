#pragma once
#include <deque>
#include <string>

#include "engine/routine.h"
#include "engine/sound.h"

namespace dominoes {

// What the table calls out, one call after the other. Each has a clip, and may have one for each language in which
// calls are spoken: "domino-taking-es" goes before "domino-taking". Whoever mutes the table hears none that still
// waits.
class Calls : public engine::Owner {
 public:
  enum class Call { TakingTile, GameClosed };

  Calls();
  ~Calls() { EndLife(); }
  engine::Routine Say(Call call, double after = 0);
  void Silence();

  // The language of calls for somebody whose app speaks this one.
  static std::string LanguageFor(const std::string& app);

 private:
  engine::Routine SayNext();

  std::deque<std::string> m_waiting;  // clips
  engine::Voice m_voice;
  bool m_isSaying = false;
};

}  // namespace dominoes
