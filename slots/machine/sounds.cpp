#include "slots/machine/sounds.h"

#include <algorithm>

#include "engine/bundles.h"
#include "shell/sound/music.h"

namespace slots {
namespace {

bool Answers(const Look::Sound& sound, SoundEvent event, const std::string& name, std::optional<int> ordinal) {
  return sound.event == event && (name.empty() || sound.name.empty() || sound.name == name) &&
         (!ordinal || !sound.ordinal || *sound.ordinal == *ordinal);
}

bool IsHeardIn(const Playing& now, SoundEventMode mode) {
  switch (mode) {
    case SoundEventMode::Default:
      return !now.IsTurbo && !now.IsFree;
    case SoundEventMode::Turbo:
      return now.IsTurbo;
    case SoundEventMode::FreeSpins:
      return now.IsFree;
    default:
      return true;
  }
}

SoundOrder OrderOf(const Look& look, const Look::Sound& sound, bool isMini, double delay) {
  const bool isMusic = sound.background || sound.event == SoundEvent::BackgroundMusic ||
                       sound.event == SoundEvent::BackgroundMusicTransition;
  return {
      .File = sound.file,
      .Volume = (sound.setVolume >= 0 ? sound.setVolume : sound.volume) * (isMusic ? look.musicVolume : look.fxVolume),
      .Delay = sound.setVolume >= 0 ? 0 : sound.delay + delay,
      .IsMusic = isMusic && !isMini && sound.setVolume < 0,
      .IsLoop = isMusic && sound.loop.value_or(true),
      .Channel = sound.backgroundChannel,
      .FadeTime = sound.setVolume >= 0 ? sound.fadeTime : -1,
      .Next = sound.setVolume >= 0 ? std::string() : sound.followedBy,
      .IsMusicNext = sound.setVolume < 0 && sound.followedBy.empty() && sound.followedByMusic,
      .NextAfter = sound.duration};
}

}  // namespace

std::vector<SoundOrder> SoundsAt(const Look& look, const Playing& now, SoundEvent event, const std::string& name,
                                 std::optional<int> ordinal, double delay) {
  std::vector<SoundOrder> orders;
  if (now.IsHidden) return orders;
  for (const auto& sound : look.sounds)
    if (Answers(sound, event, name, ordinal) && IsHeardIn(now, sound.spinMode) &&
        (!now.IsMini || (sound.playInMini && now.MayMiniSound)))
      orders.push_back(OrderOf(look, sound, now.IsMini, delay));
  return orders;
}

std::vector<std::string> SoundsToStop(const Look& look, SoundEvent event, const std::string& name,
                                      std::optional<int> ordinal) {
  std::vector<std::string> files;
  for (const auto& sound : look.sounds)
    if (sound.setVolume < 0 && Answers(sound, event, name, ordinal)) files.push_back(sound.file);
  return files;
}

std::optional<SoundOrder> MusicOf(const Look& look, int channel, SoundEventMode before, SoundEventMode now) {
  const Look::Sound* chosen = nullptr;
  for (const auto& sound : look.sounds) {
    if (sound.backgroundChannel != channel) continue;
    if (sound.event == SoundEvent::BackgroundMusicTransition && sound.mode == before && sound.toMode == now) {
      chosen = &sound;
      break;
    }
    if (sound.event != SoundEvent::BackgroundMusic) continue;
    if (sound.mode == now || (!chosen && sound.mode == SoundEventMode::Default)) chosen = &sound;
  }
  if (!chosen) return std::nullopt;
  return OrderOf(look, *chosen, false, 0);
}

void MachineSounds::Play(SoundEvent event, const std::string& name, std::optional<int> ordinal, double delay) {
  if (!Of) return;
  for (const auto& order : SoundsAt(*Of, Now, event, name, ordinal, delay)) Obey(order);
}

void MachineSounds::Stop(SoundEvent event, const std::string& name, std::optional<int> ordinal, double fade) {
  if (!Of) return;
  for (const auto& file : SoundsToStop(*Of, event, name, ordinal)) Fade(file, 0, fade, true);
}

void MachineSounds::Music() {
  if (!Of || Now.IsMini) return;
  const SoundEventMode before = m_mode;
  for (int channel = 0; channel < int(m_music.size()); ++channel) {
    const auto order = MusicOf(*Of, channel, before, Now.Mode);
    if (!order) break;
    if (order->File == MusicAt(channel)) continue;
    m_mode = Now.Mode;
    Obey(*order);
  }
}

std::string& MachineSounds::MusicAt(int channel) { return m_music[size_t(channel) % m_music.size()]; }

void MachineSounds::Silence() {
  for (const auto& [file, clip] : m_clips) clip.Voice.Stop();
  m_clips.clear();
  if (!Now.IsMini) Get<shell::Music>().Stop();
  m_music = {};
}

engine::Routine MachineSounds::Obey(SoundOrder order) {
  if (order.IsMusic) {
    const std::string last = std::exchange(MusicAt(order.Channel), order.File);
    if (last != order.File) Fade(last, 0, 0.15, true);
  }
  if (order.Delay > 0) co_await engine::Seconds(order.Delay);
  if (Now.IsHidden) co_return;
  if (order.FadeTime >= 0)
    Fade(order.File, order.Volume, order.FadeTime, false);
  else
    Start(order);
  if (!order.Next.empty() || order.IsMusicNext) Follow(order);
}

engine::Routine MachineSounds::Follow(SoundOrder order) {
  co_await engine::Seconds(order.NextAfter);
  if (order.IsMusic && MusicAt(order.Channel) != order.File) co_return;  // the machine is played in another way now
  if (order.IsMusicNext) co_return Music();
  const auto next = std::ranges::find(Of->sounds, order.Next, &Look::Sound::file);
  if (next == Of->sounds.end())
    qWarning("[SlotMachine] Sound %s not found", order.Next.c_str());
  else if (!Now.IsMini || next->playInMini)
    Obey(OrderOf(*Of, *next, Now.IsMini, 0));
}

// Music of the app, and what it sinks under, is in the app's own hands.
void MachineSounds::Start(const SoundOrder& order) {
  const std::string own = Get<engine::Bundles>().Find(Of->assetBundle).Url(order.File + ".wav");
  auto& music = Get<shell::Music>();
  if (own.empty() && order.IsMusic) return music.Play(this, order.File);
  auto& clip = m_clips[order.File];
  if (order.IsMusic) clip.Voice.Stop();
  clip.Fading = ++m_fades;
  clip.Volume = order.Volume;
  clip.Voice = Get<engine::Sound>().Play(own.empty() ? "qrc:/sounds/" + order.File + ".wav" : own,
                                         {.Volume = order.Volume, .Loop = order.IsLoop});
  if (order.File.starts_with("jingle-")) music.SinkUnder(clip.Voice, shell::Music::UnderJingle);
}

// One that has the volume already is done at once.
engine::Routine MachineSounds::Fade(std::string file, double to, double seconds, bool stops) {
  const auto found = m_clips.find(file);
  if (found == m_clips.end()) co_return;
  const int fading = found->second.Fading = ++m_fades;
  const double from = found->second.Volume, start = engine::Loop::Current().PlayTime();
  for (double part = 0; part < 1 && from != to && seconds > 0;) {
    co_await engine::NextFrame();
    auto& clip = m_clips[file];
    if (clip.Fading != fading) co_return;
    part = std::min(1.0, (engine::Loop::Current().PlayTime() - start) / seconds);
    clip.Volume = from + (to - from) * part;
    clip.Voice.SetVolume(clip.Volume);
  }
  if (!stops) co_return;
  m_clips[file].Voice.Stop();
  m_clips.erase(file);
}

}  // namespace slots
