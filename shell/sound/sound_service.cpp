#include "shell/sound/sound_service.h"

#include <algorithm>
#include <array>

#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "core/storage/player_pref_utils.h"
#include "engine/guard.h"
#include "engine/packed.h"
#include "net/login_event.h"
#include "shell/texts/mobile_localization.h"

namespace shell {
namespace {

constexpr const char* SoundKey = core::PlayerPrefUtils::SoundKey;
constexpr std::array ClipNames = {"BUTTON_CLICK",
                                  "BUTTON_DISABLED",
                                  "WELCOME_VOICE",
                                  "OPEN_GAME",
                                  "BALANCE_UPDATE",
                                  "SUCCESS",
                                  "REJECT",
                                  "ERROR",
                                  "INFO",
                                  "DOWNLOAD_START",
                                  "DOWNLOAD_FINISHED",
                                  "DELETE",
                                  "ROULETTE_SPIN",
                                  "CONGRATS",
                                  "PRIZE_READY",
                                  "PRIZE_COLLECT",
                                  "SDB_OPEN",
                                  "SDB_PAY_DONE",
                                  "SDB_SPIN",
                                  "SDB_SPINNING",
                                  "SDB_CONGRATULATIONS",
                                  "SDB_COLLECT",
                                  "PDB_OPEN",
                                  "WELCOME"};

const char* NameOf(ClipType type) { return ClipNames.at(size_t(type)); }

}  // namespace

SoundService::SoundService() {
  const auto catalogue = engine::Packed::Read("audio_references.json");
  if (!catalogue || !core::FromJson(catalogue.Data, m_audioClips))
    engine::ReportFault("SoundService", "The catalogue of sounds cannot be read");

  auto& preferences = Get<core::PlayerPrefService>();
  if (preferences.HasKey(SoundKey)) {
    m_isEnabled = preferences.GetInt(SoundKey) == 1;
  } else {
    preferences.SetInt(SoundKey, 1);
    preferences.Save();
  }
  Get<engine::Sound>().SetMasterVolume(m_isEnabled);
  Get<core::F7nBus>().On<net::OnLoginEvent>(this, [this](const auto&) { TakeFromAccount(); });
}

engine::Routine SoundService::TakeFromAccount() {
  const auto& preferences = Get<core::PlayerPrefService>();
  co_await engine::Until([&preferences] { return !preferences.IsReading(); });
  if (const bool isEnabled = preferences.GetInt(SoundKey, 1) == 1; isEnabled != m_isEnabled) Apply(isEnabled);
}

void SoundService::SetEnabled(bool isEnabled) {
  auto& preferences = Get<core::PlayerPrefService>();
  preferences.SetInt(SoundKey, isEnabled);
  preferences.Save();
  Apply(isEnabled);
}

void SoundService::Apply(bool isEnabled) {
  m_isEnabled = isEnabled;
  Get<engine::Sound>().SetMasterVolume(isEnabled);
  m_changed(isEnabled);
}

void SoundService::Play(ClipType audio, bool localized, double volume) {
  std::erase_if(m_sources, [](const auto& source) { return !source.IsPlaying(); });
  if (m_sources.size() >= MAX_AUDIOSOURCES) {
    qWarning("SoundService: Couldn't play audio: %s. Simultaneous audio limit exceeded (%zu)", NameOf(audio),
             MAX_AUDIOSOURCES);
    return;
  }
  engine::Voice source;
  Play(source, audio, localized, volume);
  m_sources.push_back(source);
}

void SoundService::Play(engine::Voice& source, ClipType audio, bool localized, double volume) {
  if (!m_isEnabled) return;
  const std::string* clip = GetAudioClip(audio, localized);
  if (!clip) {
    qWarning("SoundService: Clip not found for: %s", NameOf(audio));
    return;
  }
  source.Stop();
  source = Get<engine::Sound>().Play(*clip, {.Volume = volume / 100});
}

const std::string* SoundService::GetAudioClip(ClipType type, bool localized) const {
  const std::string& language = Get<MobileLocalization>().CurrentLanguage();
  const auto found = std::find_if(m_audioClips.begin(), m_audioClips.end(), [&](const AudioClipRef& clip) {
    return clip.Id == NameOf(type) && (!localized || clip.Language == language);
  });
  return found == m_audioClips.end() ? nullptr : &found->Clip;
}

}  // namespace shell
