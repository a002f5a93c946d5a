#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/app.h"

namespace engine {

struct SoundOptions {
  double Volume = 1;  // 0 to 1
  bool Loop = false;
};

// A sound on its way out. It plays on when nobody holds it.
class Voice {
 public:
  struct State;
  Voice() = default;  // silence
  bool IsPlaying() const;
  void Stop() const;
  void SetVolume(double volume) const;

 private:
  friend class Sound;
  explicit Voice(std::shared_ptr<State> state) : m_state(std::move(state)) {}
  std::shared_ptr<State> m_state;
};

// Plays WAV clips of plain PCM samples: packed ones by path ("sounds/click.wav"), or those of an open bundle by Url.
// Without a loudspeaker all goes on as with one, in silence.
class Sound : public Service {
 public:
  static constexpr int MostVoices = 32;

  Sound();
  ~Sound() override;

  // A voice that does not play if the clip is missing or all voices are busy.
  Voice Play(const std::string& clip, SoundOptions options = {});
  void StopAll();

  // For the whole app, 0 to 1.
  void SetMasterVolume(double volume);
  double MasterVolume() const { return m_master; }

  // What was asked for so far and what plays now, for tests.
  const std::vector<std::string>& Played() const { return m_played; }
  std::vector<std::string> Playing() const;

 private:
  struct Output;
  static constexpr size_t LongestMemory = 1000;
  void Collect();                    // takes back the voices that have ended
  std::unique_ptr<Output> m_output;  // none where it is silent
  std::vector<std::shared_ptr<Voice::State>> m_voices;
  std::vector<std::string> m_played;
  double m_master = 1;
};

}  // namespace engine
