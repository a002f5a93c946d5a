#pragma once
#include <map>

#include "bingo/bingo_service.h"
#include "tables/frame/calls.h"

namespace bingo {

// What bingo sounds like: its music, the caller's voice, and what rolls, is stamped and rings. The player's switch in
// bingo's settings silences all of it.
class BingoSounds : public engine::Piece {
 public:
  BingoSounds();
  ~BingoSounds() { EndLife(); }

 private:
  static constexpr double BetweenSounds = 0.1;  // seconds; the same one sooner is not heard twice

  static bool IsOn();
  bool HasVoice() const;
  void Say(const std::string& words, double after = 0);
  void Play(const std::string& sound, double between = BetweenSounds);
  void ShowMusic();
  void Look();
  void Greet();
  engine::Routine Remind();

  tables::Calls m_calls;
  std::map<std::string, double> m_playedAt;
  bool m_isPlaying = false;  // with cards of mine
  int m_bought = 0, m_level = 0;
  std::string m_room;
  bool m_hasWelcomed = false;
};

}  // namespace bingo
