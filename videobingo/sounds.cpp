#include "videobingo/sounds.h"

#include <algorithm>
#include <iterator>
#include <map>

#include "tables/frame/table_sounds.h"

namespace videobingo {

const char* ClipOf(Heard what, int times) {
  static constexpr const char* notes[] = {"note1", "note2", "note3", "note4", "note5", "note6", "note7", "note8"};
  switch (what) {
    case Heard::Click:
      return "click";
    case Heard::Ball:
      return "peg";
    case Heard::Marked:
    case Heard::Bought:
      return notes[std::clamp(times, 0, int(std::size(notes)) - 1)];
    case Heard::Chance:
      return "notice";
    case Heard::Star:
    case Heard::Lucky:
      return "chime";
    case Heard::BarIsFull:
    case Heard::Shown:
      return "fanfare";
    case Heard::Prize:
      return "prize";
    case Heard::Turn:
      return "flip";
    case Heard::Choose:
      return "stamp";
    case Heard::Step:
      return "tick";
    case Heard::Collected:
      return "chip-shower";
  }
  return "click";
}

const char* CustomSoundFX::ClipOf(const std::string& fx) {
  static const std::map<std::string, const char*> clips = {
      {"shutter", "near"}, {"records", "shuffle"}, {"lesson", "welcome"}};
  const auto clip = clips.find(fx);
  return clip == clips.end() ? nullptr : clip->second;
}

void CustomSoundFX::Start() {
  const std::string fx = m_fx.toStdString();
  if (const char* clip = ClipOf(fx))
    Get<tables::GenericAudioManager>().Play(clip);
  else
    qWarning("Extra audio FX %s not found in audio script", fx.c_str());
}

}  // namespace videobingo
