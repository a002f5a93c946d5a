#include "tables/frame/table_sounds.h"

#include <QtCore/QFile>
#include <array>

#include "shell/texts/mobile_localization.h"

namespace tables {

void GenericAudioManager::Play(const std::string& sound, bool reduce, double volume) {
  std::erase_if(m_voices, [](const engine::Voice& voice) { return !voice.IsPlaying(); });
  if (m_voices.size() == EffectCountLimit) {
    m_voices.front().Stop();
    m_voices.pop_front();
  }
  const std::string spoken = "/sounds/" + sound + "-" + Get<shell::MobileLocalization>().CurrentLanguage() + ".wav";
  const std::string clip = QFile::exists(QString::fromStdString(":" + spoken)) ? spoken : "/sounds/" + sound + ".wav";
  m_voices.push_back(Get<engine::Sound>().Play("qrc:" + clip, {.Volume = volume > 0 ? volume : reduce ? 0.5 : 1}));
}

void PlaySound(LobbiesActionSound action) {
  static constexpr std::array clips = {"open", "open", "notice", "remove", "click"};
  engine::App::Current().Get<GenericAudioManager>().Play(clips[size_t(action)]);
}

}  // namespace tables
