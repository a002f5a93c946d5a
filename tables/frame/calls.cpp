#include "tables/frame/calls.h"

#include "shell/sound/music.h"
#include "shell/sound/sound_service.h"
#include "tables/frame/table_sounds.h"

namespace tables {

Calls::Calls() {
  Get<shell::SoundService>().OnSoundChangedCallback(this, [this](bool isOn) {
    if (!isOn) Clear();
  });
}

engine::Routine Calls::Say(std::string sound, double after) {
  const int clearings = m_clearings;
  if (after > 0) co_await engine::Seconds(after);
  if (clearings != m_clearings || !Get<shell::SoundService>().Enabled()) co_return;
  m_waiting.push_back(sound);
  if (!m_speaking.IsRunning()) m_speaking = Speak();
}

void Calls::SayAtOnce(const std::string& sound) {
  Clear();
  Say(sound);
}

void Calls::Clear() {
  ++m_clearings;
  m_waiting.clear();
  m_speaking.Stop();
  m_voice.Stop();
}

engine::Routine Calls::Speak() {
  while (!m_waiting.empty()) {
    m_voice = Get<engine::Sound>().Play(SpokenClip(m_waiting.front()), {.Volume = Volume});
    m_waiting.pop_front();
    Get<shell::Music>().SinkUnder(m_voice, shell::Music::UnderVoice);
    co_await engine::Until([this] { return !m_voice.IsPlaying(); });
  }
}

}  // namespace tables
