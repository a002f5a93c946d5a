#include "shell/sound/music.h"

#include <algorithm>

#include "engine/tween.h"
#include "shell/sound/sound_service.h"

namespace shell {
namespace {

using engine::Ease, engine::Tween, engine::Voice;

constexpr double SecondsToChange = 0.15, SecondsToEnd = 0.5, SecondsToSink = 0.1, SecondsToRise = 0.8;

std::string ClipOf(const std::string& name) { return "qrc:/sounds/" + name + ".wav"; }

}  // namespace

Music::Music() {
  Get<SoundService>().OnSoundChangedCallback(this, [this](const auto&) { Begin(); });
}

void Music::Play(engine::Owner* owner, const std::string& piece, const std::string& tense) {
  if (const auto life = owner->LifeOf(); m_owner != life) {
    m_owner = life;
    owner->AtEnd([this, mine = LifeOf(), life] {
      if (!mine.Ended() && m_owner == life) Stop();
    });
  }
  if (std::exchange(m_piece, piece) == piece) return;
  m_tense = tense;
  m_changing = GoOver();
}

void Music::Stop() {
  m_piece.clear();
  m_changing = FadeOut(SecondsToEnd);
}

engine::Routine Music::GoOver() {
  co_await engine::When([this] { return !m_jingle.IsPlaying(); });
  if (m_voice.IsPlaying()) co_await FadeOut(SecondsToChange);
  Begin();
}

engine::Routine Music::FadeOut(double seconds) {
  co_await Tween(
      seconds, m_fade, 0,
      [this](double fade) {
        m_fade = fade;
        Mix();
      },
      Ease::Linear);
  m_voice.Stop();
  m_tenseVoice.Stop();
}

// From its beginning, also when the player switches sound on again.
void Music::Begin() {
  m_voice.Stop();
  m_tenseVoice.Stop();
  m_turning.Stop();
  m_fade = 1;
  m_tension = 0;
  if (m_piece.empty() || !Get<SoundService>().Enabled()) return;
  auto& sound = Get<engine::Sound>();
  m_voice = sound.Play(ClipOf(m_piece), {.Volume = m_volume, .Loop = true});
  m_tenseVoice = m_tense.empty() ? Voice() : sound.Play(ClipOf(m_tense), {.Volume = 0, .Loop = true});
}

void Music::Mix() {
  m_voice.SetVolume(m_volume * m_fade * (1 - m_tension));
  m_tenseVoice.SetVolume(m_volume * m_fade * m_tension);
}

void Music::Tighten(bool isTense) { m_turning = Turn(isTense); }

engine::Routine Music::Turn(bool isTense) {
  co_await Tween(
      SecondsToChange, m_tension, isTense,
      [this](double tension) {
        m_tension = tension;
        Mix();
      },
      Ease::Linear);
}

Voice Music::Jingle(const std::string& name) {
  m_jingle = Get<engine::Sound>().Play(ClipOf(name));
  SinkUnder(m_jingle, UnderJingle);
  return m_jingle;
}

void Music::SinkUnder(const Voice& sound, double volume) {
  m_above.push_back({sound, volume});
  m_sinking = Sink();
}

double Music::Loudest() {
  std::erase_if(m_above, [](const Above& one) { return !one.Sound.IsPlaying(); });
  double volume = Volume;
  for (const auto& one : m_above) volume = std::min(volume, one.Volume);
  return volume;
}

engine::Routine Music::Sink() {
  while (m_volume != Volume || !m_above.empty()) {
    const double volume = Loudest();
    co_await Tween(
        volume < m_volume ? SecondsToSink : SecondsToRise, m_volume, volume,
        [this](double now) {
          m_volume = now;
          Mix();
        },
        Ease::Linear);
    co_await engine::When([this, volume] { return Loudest() != volume || volume == Volume; });
  }
}

}  // namespace shell
