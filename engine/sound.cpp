/*
 * Plays WAV clips and decides by the loop's real time, not by the loudspeaker, whether a voice
 * still plays. Play reads the length from the file's header, makes room by collecting ended
 * voices, and attaches an effect only where there is an output. Collect hands the effects of ended
 * voices to an idle pool keyed by clip, from which the next Play of that clip takes them.
 */
#include "engine/sound.h"

#include <QtCore/QFile>
#include <QtCore/QUrl>
#include <QtCore/QtEndian>
#include <QtMultimedia/QAudioDevice>
#include <QtMultimedia/QMediaDevices>
#include <QtMultimedia/QSoundEffect>
#include <algorithm>
#include <limits>
#include <map>

#include "engine/loop.h"
#include "engine/packed.h"

namespace engine {
namespace {

// A packed clip by its path, another file by its whole address.
QString FileOf(const std::string& clip) {
  // Cuts "qrc:/a.wav" to ":/a.wav", the form that QFile opens; Take puts the "qrc" back for the
  // effect's URL.
  if (clip.starts_with("qrc:/")) return QString::fromStdString(clip.substr(3));
  return QStringLiteral(":/packed/") + QString::fromStdString(clip);
}

// How long a WAV file plays, by its header; nothing if it is none.
std::optional<double> LengthOf(const QString& name) {
  // Walks the chunks until "data", which must come after "fmt ". At 176400 bytes per second,
  // 352800 bytes of data last 2 seconds.
  QFile file(name);
  if (!file.open(QIODevice::ReadOnly)) return std::nullopt;
  const QByteArray head = file.read(12);
  if (!head.startsWith("RIFF") || head.mid(8) != "WAVE") return std::nullopt;
  double bytesPerSecond = 0;
  while (true) {
    const QByteArray chunk = file.read(8);
    if (chunk.size() < 8) return std::nullopt;
    const uint32_t size = qFromLittleEndian<uint32_t>(chunk.constData() + 4);
    if (chunk.startsWith("fmt ")) {
      const QByteArray format = file.read(size);
      // Plain samples only: what Qt cannot play is missed here too, where nobody listens.
      if (format.size() < 16 || qFromLittleEndian<uint16_t>(format.constData()) != 1) return std::nullopt;
      bytesPerSecond = qFromLittleEndian<uint32_t>(format.constData() + 8);
    } else if (chunk.startsWith("data")) {
      if (bytesPerSecond <= 0) return std::nullopt;
      // The header may claim more data than the file has, so the rest of the file is the limit.
      return double(std::min<int64_t>(size, file.size() - file.pos())) / bytesPerSecond;
    } else if (!file.seek(file.pos() + size)) {
      return std::nullopt;
    }
    // Chunks are padded to an even length, and their size does not count the padding byte.
    if (size % 2 && !chunk.startsWith("data")) file.skip(1);
  }
}

}  // namespace

// Whether it plays is a matter of the clock, with a loudspeaker or without.
struct Voice::State {
  std::string Clip;
  // In the loop's real time: infinity for a loop, 0 once stopped.
  double End = 0;
  double Volume = 1;
  std::unique_ptr<QSoundEffect> Effect;  // none where it is silent

  bool IsPlaying() const { return Loop::Current().RealTime() < End; }
  void Stop() {
    End = 0;
    if (Effect) Effect->stop();
  }
  void Sound(double master) {
    if (Effect) Effect->setVolume(float(std::clamp(Volume * master, 0., 1.)));
  }
};

// Effects that have ended and keep their clip decoded for the next time.
struct Sound::Output {
  std::multimap<std::string, std::unique_ptr<QSoundEffect>> Idle;

  std::unique_ptr<QSoundEffect> Take(const std::string& clip) {
    if (const auto known = Idle.find(clip); known != Idle.end()) {
      auto effect = std::move(known->second);
      // An effect leaves the pool while it is in use, so two voices never share one. The same clip
      // may lie here several times.
      Idle.erase(known);
      return effect;
    }
    auto effect = std::make_unique<QSoundEffect>();
    effect->setSource(QUrl(QStringLiteral("qrc") + FileOf(clip)));
    return effect;
  }
};

bool Voice::IsPlaying() const { return m_state && m_state->IsPlaying(); }

void Voice::Stop() const {
  // A voice that has ended by the clock is left alone, so a loudspeaker that lags behind can play
  // out the rest.
  if (IsPlaying()) m_state->Stop();
}

void Voice::SetVolume(double volume) const {
  if (!m_state) return;
  // Kept even when no app runs; only the master volume has to be asked of the app.
  m_state->Volume = volume;
  if (App::IsRunning()) m_state->Sound(App::Current().Get<Sound>().MasterVolume());
}

Sound::Sound() {
  // Decided once: without an output here, this service stays silent for as long as it lives.
  if (!App::Current().Options().Sandbox && !QMediaDevices::defaultAudioOutput().isNull())
    m_output = std::make_unique<Output>();
}

// Voices held elsewhere may outlive this service, so they are ended here.
Sound::~Sound() { StopAll(); }

Voice Sound::Play(const std::string& clip, SoundOptions options) {
  const auto length = LengthOf(FileOf(clip));
  if (!length) {
    qWarning("Sound: %s is no plain PCM clip", clip.c_str());
    return {};
  }
  // Must come before the count, or voices that have ended would still take up places.
  Collect();
  if (m_voices.size() >= MostVoices) {
    qWarning("Sound: all %d voices are busy, %s is left out", MostVoices, clip.c_str());
    return {};
  }
  m_played.push_back(clip);
  if (m_played.size() > LongestMemory) m_played.erase(m_played.begin());
  const auto voice = std::make_shared<Voice::State>();
  voice->Clip = clip;
  voice->Volume = options.Volume;
  voice->End = options.Loop ? std::numeric_limits<double>::infinity() : Loop::Current().RealTime() + *length;
  if (m_output) {
    voice->Effect = m_output->Take(clip);
    voice->Effect->setLoopCount(options.Loop ? int(QSoundEffect::Infinite) : 1);
    // An effect from the pool still has the volume of its last use, so this is set before it
    // plays.
    voice->Sound(m_master);
    voice->Effect->play();
  }
  m_voices.push_back(voice);
  return Voice(voice);
}

void Sound::Collect() {
  std::erase_if(m_voices, [this](const auto& voice) {
    // A loudspeaker may be some moments behind the clock.
    if (voice->IsPlaying() || (voice->Effect && voice->Effect->isPlaying())) return false;
    // The voice loses its effect here, so a handle that is still held cannot stop or change it
    // once it serves another voice.
    if (m_output && voice->Effect) m_output->Idle.emplace(voice->Clip, std::move(voice->Effect));
    return true;
  });
}

void Sound::StopAll() {
  for (const auto& voice : m_voices) voice->Stop();
  Collect();
}

void Sound::SetMasterVolume(double volume) {
  m_master = std::clamp(volume, 0., 1.);
  for (const auto& voice : m_voices) voice->Sound(m_master);
}

std::vector<std::string> Sound::Playing() const {
  std::vector<std::string> playing;
  // Ended voices stay in the list until the next Collect, hence the question to each.
  for (const auto& voice : m_voices)
    if (voice->IsPlaying()) playing.push_back(voice->Clip);
  return playing;
}

}  // namespace engine
