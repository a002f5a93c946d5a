#pragma once
#include <deque>
#include <string>

#include "engine/latest.h"
#include "engine/sound.h"

namespace tables {

// What a game calls out: "Bridge!", the number of a ball. One call follows the other, and the music sinks under them.
// Whoever mutes the game hears none that still waits.
class Calls : public engine::Piece {
 public:
  static constexpr double Volume = 0.7;

  Calls();
  ~Calls() { EndLife(); }

  // A clip by its name in art/, behind those that wait.
  engine::Routine Say(std::string sound, double after = 0);
  // In place of them.
  void SayAtOnce(const std::string& sound);
  void Clear();  // also what is to be said after a while

 private:
  engine::Routine Speak();

  std::deque<std::string> m_waiting;
  int m_clearings = 0;
  engine::Voice m_voice;
  engine::Latest m_speaking;
};

}  // namespace tables
