#include "tables/frame/table_sounds.h"

#include <QtCore/QFile>
#include <array>

#include "shell/texts/mobile_localization.h"

namespace tables {

std::string SpokenClip(const std::string& sound) {
  const std::string& language = engine::App::Current().Get<shell::MobileLocalization>().CurrentLanguage();
  for (const std::string& spoken : {"-" + language, std::string("-en")})
    if (const auto clip = "/sounds/" + sound + spoken + ".wav"; QFile::exists(QString::fromStdString(":" + clip)))
      return "qrc:" + clip;
  return "qrc:/sounds/" + sound + ".wav";
}

void GenericAudioManager::Play(const std::string& sound, bool reduce, double volume) {
  std::erase_if(m_voices, [](const engine::Voice& voice) { return !voice.IsPlaying(); });
  if (m_voices.size() == EffectCountLimit) {
    m_voices.front().Stop();
    m_voices.pop_front();
  }
  m_voices.push_back(Get<engine::Sound>().Play(SpokenClip(sound), {.Volume = volume > 0 ? volume : reduce ? 0.5 : 1}));
}

void PlaySound(LobbiesActionSound action) {
  static constexpr std::array clips = {"open", "open", "notice", "remove", "click"};
  engine::App::Current().Get<GenericAudioManager>().Play(clips[size_t(action)]);
}

}  // namespace tables
