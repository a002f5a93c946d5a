#include "slots/wins/slots_win_controller.h"

#include "engine/sound.h"
#include "shell/sound/music.h"

namespace slots {

void SlotsWinController::Given(const SlotsWin& win) {
  m_kind = win.Kind;
  m_chips = win.Chips;
  m_times = win.Stake > 0 ? int(win.Chips / win.Stake) : 0;
  m_name = QString::fromStdString(win.Name);
  m_host = QString::fromStdString(win.Host);
  m_isLight = win.IsLight;
}

void SlotsWinController::Start() {
  // A machine has sounds of its own for what it wins.
  if (m_kind == SlotsWin::ForAll || m_kind == SlotsWin::Chest) Get<shell::Music>().Jingle("jingle-jackpot");
  Pour();
  Stay();
}

engine::Routine SlotsWinController::Pour() {
  Set(m_isPouring, true);
  const auto pouring = Get<engine::Sound>().Play("qrc:/sounds/pour.wav", {.Volume = 0.6});
  co_await engine::Seconds(SecondsOfCount + SecondsOfChips);
  pouring.Stop();
  Set(m_isPouring, false);
}

engine::Routine SlotsWinController::Stay() {
  co_await engine::Seconds(SecondsOfCount);
  if (m_kind == SlotsWin::ForAll || m_kind == SlotsWin::Chest) On("BTN_Background", [this] { Unload(); });
  co_await engine::Seconds(SecondsAfterCount);
  Unload();
}

}  // namespace slots
