#include "dominoes/calls.h"

#include <QtCore/QFile>
#include <array>

#include "shell/sound/sound_service.h"
#include "shell/texts/mobile_localization.h"

namespace dominoes {
namespace {

constexpr double CallVolume = 0.7;

engine::App& Here() { return engine::App::Current(); }

std::string ClipOf(Calls::Call call) {
  const std::string name = call == Calls::Call::TakingTile ? "/sounds/domino-taking" : "/sounds/domino-closed";
  const std::string spoken =
      name + "-" + Calls::LanguageFor(Here().Get<shell::MobileLocalization>().CurrentLanguage()) + ".wav";
  return "qrc:" + (QFile::exists(QString::fromStdString(":" + spoken)) ? spoken : name + ".wav");
}

}  // namespace

Calls::Calls() {
  Here().Get<shell::SoundService>().OnSoundChangedCallback(this, [this](bool isOn) {
    if (!isOn) Silence();
  });
}

std::string Calls::LanguageFor(const std::string& app) {
  static constexpr std::array spoken = {"es", "it", "pt", "fr"};
  return std::ranges::find(spoken, app) == spoken.end() ? "en" : app;
}

engine::Routine Calls::Say(Call call, double after) {
  if (after > 0) co_await engine::Seconds(after);
  if (!Here().Get<shell::SoundService>().Enabled()) co_return;
  m_waiting.push_back(ClipOf(call));
  if (!m_isSaying) SayNext();
}

engine::Routine Calls::SayNext() {
  m_isSaying = true;
  while (!m_waiting.empty()) {
    m_voice = Here().Get<engine::Sound>().Play(m_waiting.front(), {.Volume = CallVolume});
    m_waiting.pop_front();
    co_await engine::Until([this] { return !m_voice.IsPlaying(); });
  }
  m_isSaying = false;
}

void Calls::Silence() {
  m_waiting.clear();
  m_voice.Stop();
}

}  // namespace dominoes
