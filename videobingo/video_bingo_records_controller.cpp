#include "videobingo/video_bingo_records_controller.h"

#include "shell/for_qml.h"
#include "shell/sound/music.h"
#include "tables/frame/table_sounds.h"

namespace videobingo {

void VideoBingoRecordsController::Awake() {
  auto& prizes = m_game.Prizes;
  if (prizes.size() >= MostRecords) prizes.resize(MostRecords - 1);
  m_game.Picks = std::min(m_game.Picks, prizes.size());
  if (prizes.empty() || !m_game.Picks) {
    ShowLater();
    return Unload();
  }
  m_sleeves.resize(prizes.size() + 1);  // one holds the end
  for (size_t sleeve = 0; sleeve < m_sleeves.size(); ++sleeve)
    On("BTN_Record" + std::to_string(sleeve), [this, sleeve] { Pick(sleeve); });
  Get<shell::Music>().Play(this, "music-disco-pick");
  Show();
  Begin();
}

engine::Routine VideoBingoRecordsController::Begin() {
  co_await engine::Seconds(0.5);
  while (m_lit < int(m_sleeves.size())) {
    Set(m_lit, m_lit + 1);
    co_await engine::Seconds(0.1);
  }
  Set(m_canPick, true);
}

void VideoBingoRecordsController::Pick(size_t sleeve) {
  auto& picked = m_sleeves[sleeve];
  if (!m_canPick || !picked.look.empty()) return;
  Get<tables::GenericAudioManager>().Play("open");
  if (m_picked == m_game.Picks) {
    picked.look = "end";
    End();
  } else {
    picked = {"won", m_game.Prizes[m_picked++]};
    m_won += picked.prize;
    CountTo(m_won);
    Get<tables::GenericAudioManager>().Play("prize");
    if (m_picked == m_game.Prizes.size()) End();  // nothing is left but the end
  }
  Show();
}

// Those that are left show what they hid, and the sum counts.
engine::Routine VideoBingoRecordsController::End() {
  m_canPick = false;
  co_await engine::Seconds(0.8);
  size_t next = m_picked;
  for (auto& sleeve : m_sleeves) {
    if (!sleeve.look.empty()) continue;
    if (next < m_game.Prizes.size())
      sleeve = {"missed", m_game.Prizes[next++]};
    else
      sleeve.look = "end";
  }
  Show();
  Get<tables::GenericAudioManager>().Play("chip-shower");
  m_sum = 0;  // all of it once more
  CountTo(m_won);
  co_await m_counting;
  co_await engine::Seconds(3.5);
  Unload();
}

void VideoBingoRecordsController::CountTo(int64_t sum) {
  m_counting.Stop();
  m_counting = engine::Tween(0.5, int64_t(m_sum), sum, [this](int64_t now) { Set(m_sum, double(now)); }).Start(this);
}

void VideoBingoRecordsController::Show() {
  m_records = shell::ForQml(m_sleeves);
  Q_EMIT changed();
}

}  // namespace videobingo
