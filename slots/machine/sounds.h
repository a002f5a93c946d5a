#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/routine.h"
#include "engine/sound.h"
#include "slots/machine/look.h"

namespace slots {

// What sounds depend on, beside their moment.
struct Playing {
  bool IsTurbo = false, IsFree = false, IsMini = false, IsHidden = false, MayMiniSound = true;
  SoundEventMode Mode = SoundEventMode::Default;
};

// What is to be done about a clip.
struct SoundOrder {
  std::string File;
  double Volume = 1, Delay = 0;
  bool IsMusic = false, IsLoop = false;
  int Channel = 0;
  double FadeTime = -1;  // seconds: it plays already, and changes its volume
  std::string Next;      // another clip, so many seconds after this began
  bool IsMusicNext = false;
  double NextAfter = 0;
  bool operator==(const SoundOrder&) const = default;
};

// All that is heard at a moment. The name is a symbol's, a jackpot's or a template's; the number a reel's or a count.
std::vector<SoundOrder> SoundsAt(const Look& look, const Playing& now, SoundEvent event, const std::string& name = {},
                                 std::optional<int> ordinal = {}, double delay = 0);
// The clips that this moment has started.
std::vector<std::string> SoundsToStop(const Look& look, SoundEvent event, const std::string& name = {},
                                      std::optional<int> ordinal = {});
// The music of a channel for how the machine is played now, when it was played in another way before.
std::optional<SoundOrder> MusicOf(const Look& look, int channel, SoundEventMode before, SoundEventMode now);

// Does what they say, with the clips of the machine's bundle, or else the app's.
class MachineSounds : public engine::Piece {
 public:
  ~MachineSounds() {
    EndLife();
    for (const auto& [file, clip] : m_clips) clip.Voice.Stop();
  }

  const Look* Of = nullptr;
  Playing Now;

  void Play(SoundEvent event, const std::string& name = {}, std::optional<int> ordinal = {}, double delay = 0);
  void Stop(SoundEvent event, const std::string& name = {}, std::optional<int> ordinal = {}, double fade = 0.25);
  // Chooses the music for how the machine is played now.
  void Music();
  void Silence();

 private:
  engine::Routine Obey(SoundOrder order);
  engine::Routine Follow(SoundOrder order);
  engine::Routine Fade(std::string file, double to, double seconds, bool stops);
  void Start(const SoundOrder& order);
  std::string& MusicAt(int channel);

  struct Clip {
    engine::Voice Voice;
    double Volume = 0;
    int Fading = 0;  // the newest fade counts
  };
  std::map<std::string, Clip> m_clips;
  int m_fades = 0;
  std::array<std::string, 2> m_music;  // the file that plays on each channel, and ends as the next begins
  SoundEventMode m_mode = SoundEventMode::Default;
};

}  // namespace slots
