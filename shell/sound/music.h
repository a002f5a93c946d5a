#pragma once
#include <string>
#include <vector>

#include "engine/latest.h"
#include "engine/sound.h"

namespace shell {

// The one music of the app. A piece goes round and round until the next fades it out, and ends with whoever wanted it:
//   Get<Music>().Play(this, "music-lounge");
// Below a jingle it sinks, and comes back; a next piece waits until the jingle is over.
class Music : public engine::Service {
 public:
  static constexpr double Volume = 0.5, UnderVoice = 0.25, UnderJingle = 0.15;

  Music();

  // A piece by its name in art/sounds; if it plays already, it goes on. A second one of the same length can go along
  // with it unheard, until `Tighten` changes to it in the middle of a bar.
  void Play(engine::Owner* owner, const std::string& piece, const std::string& tense = {});
  void Tighten(bool isTense);
  void Stop();

  // What is too small to interrupt the music, a click or a small win, is no jingle.
  engine::Voice Jingle(const std::string& name);
  // For other sounds that must be understood.
  void SinkUnder(const engine::Voice& sound, double volume);

  // What is heard right now, for tests.
  double Loudness() const { return m_voice.IsPlaying() ? m_volume * m_fade : 0; }

 private:
  struct Above {
    engine::Voice Sound;
    double Volume;
  };
  void Begin();
  void Mix();
  double Loudest();  // that it may be now
  engine::Routine GoOver();
  engine::Routine FadeOut(double seconds);
  engine::Routine Sink();
  engine::Routine Turn(bool isTense);

  std::string m_piece, m_tense;
  engine::Owner::Life m_owner;
  engine::Voice m_voice, m_tenseVoice, m_jingle;
  std::vector<Above> m_above;
  double m_volume = Volume, m_fade = 1, m_tension = 0;
  engine::Latest m_changing, m_sinking, m_turning;
};

}  // namespace shell
