#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "engine/sound.h"

namespace shell {

enum class ClipType {
  BUTTON_CLICK = 0,
  BUTTON_DISABLED = 1,
  WELCOME_VOICE = 2,
  OPEN_GAME = 3,
  BALANCE_UPDATE = 4,
  SUCCESS = 5,
  REJECT = 6,
  ERROR = 7,
  INFO = 8,
  DOWNLOAD_START = 9,
  DOWNLOAD_FINISHED = 10,
  DELETE = 11,
  ROULETTE_SPIN = 12,
  CONGRATS = 13,
  PRIZE_READY = 14,
  PRIZE_COLLECT = 15,
  SDB_OPEN = 16,
  SDB_PAY_DONE = 17,
  SDB_SPIN = 18,
  SDB_SPINNING = 19,
  SDB_CONGRATULATIONS = 20,
  SDB_COLLECT = 21,
  PDB_OPEN = 22,
  WELCOME = 23,
};

// Plays the portal's own short sounds, ten at most at a time, and holds the switch for all sound of the app. Which
// clip each sound is, and in which languages, stands in packed/audio_references.json.
class SoundService : public engine::Service {
 public:
  static constexpr size_t MAX_AUDIOSOURCES = 10;

  SoundService();

  // Volume in percent. A localized sound has a clip for each language.
  void Play(ClipType audio, bool localized = false, double volume = 100);
  // The same as the one sound of whoever asks: what it played before stops.
  void Play(engine::Voice& source, ClipType audio, bool localized = false, double volume = 100);

  // The player's switch. It follows the account to the player's other devices.
  bool Enabled() const { return m_isEnabled; }
  void SetEnabled(bool isEnabled);
  void OnSoundChangedCallback(engine::Owner* owner, std::function<void(bool isEnabled)> action) {
    m_changed.Add(owner, std::move(action));
  }

 private:
  struct AudioClipRef {
    std::string Id, Clip, Language;
    FIELDS(Id, Clip, Language)
  };
  const std::string* GetAudioClip(ClipType type, bool localized) const;
  engine::Routine TakeFromAccount();
  void Apply(bool isEnabled);

  std::vector<AudioClipRef> m_audioClips;
  std::vector<engine::Voice> m_sources;
  bool m_isEnabled = true;
  engine::Signal<bool> m_changed;
};

}  // namespace shell
