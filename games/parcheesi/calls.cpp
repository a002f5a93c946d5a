#include "parcheesi/calls.h"

#include "tables/frame/table_sounds.h"

namespace parcheesi {

constexpr double SecondsOfCall = 0.7, VolumeOfCall = 0.7;

void Calls::Say(const std::string& call) {
  m_calls.push_back("parcheesi-" + call);
  if (!m_speaking.IsRunning()) m_speaking = Speak();
}

void Calls::Clear() { m_calls.clear(); }

engine::Routine Calls::Speak() {
  while (!m_calls.empty()) {
    engine::App::Current().Get<tables::GenericAudioManager>().Play(m_calls.front(), false, VolumeOfCall);
    m_calls.pop_front();
    co_await engine::RealSeconds(SecondsOfCall);
  }
}

}  // namespace parcheesi
