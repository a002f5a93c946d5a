#pragma once
#include <string>

#include "telemetry/triggers/trigger_type.h"

namespace telemetry {

// Tells who placed each bet of a game that can play by itself: the one that follows the switch is the player's, the
// later ones are the game's.
class AutoPlay {
 public:
  struct Bet {
    std::string Source;
    TriggerType Type;
  };

  void SwitchOn() { m_state = State::First; }
  void SwitchOff() { m_state = State::Off; }
  bool IsOn() const { return m_state != State::Off; }

  Bet NextBet(const std::string& playButton, const std::string& autoButton) {
    switch (m_state) {
      case State::Off:
        return {playButton, TriggerType::User};
      case State::First:
        m_state = State::Later;
        return {autoButton, TriggerType::User};
      default:
        return {{}, TriggerType::Automatic};
    }
  }

 private:
  enum class State { Off, First, Later };
  State m_state = State::Off;
};

}  // namespace telemetry
