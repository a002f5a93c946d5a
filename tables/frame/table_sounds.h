#pragma once
#include <deque>
#include <string>

#include "core/event_bus.h"
#include "engine/sound.h"

namespace tables {

// The clip of a sound by its name in art/. One that is spoken has a clip for each language beside it: "rummy-es" goes
// before "rummy", and "rummy-en" is for those whose language has none.
std::string SpokenClip(const std::string& sound);

// The short sounds of tables and their lobby, five at a time: one more takes the place of the oldest. They are heard as
// long as the player has sound switched on.
class GenericAudioManager : public engine::Service {
 public:
  static constexpr size_t EffectCountLimit = 5;

  // A volume above 0 counts as it is; otherwise it is all, or half if reduced.
  void Play(const std::string& sound, bool reduce = false, double volume = 0);

 private:
  std::deque<engine::Voice> m_voices;
};

// What the tables' lobby sounds like.
enum class LobbiesActionSound { ENTER_ROOM = 0, ENTER_GROUP = 1, OPEN_POPUP = 2, CLOSE_POPUP = 3, PRESS_BUTTON = 4 };
void PlaySound(LobbiesActionSound action);

}  // namespace tables
