#include "slots/bar/slots_winner_controller.h"

#include "engine/scenes.h"
#include "shell/toolkit/player/player_name.h"
#include "slots/platform/lobby_calls.h"

namespace slots {

std::string TextKeyOf(const GlobalJackpot& jackpot) {
  for (const char* kind : {"GRAND", "SUPER", "MEGA"})
    if (jackpot.DisplayName.find(kind) != std::string::npos)
      return "JACKPOT_INFO_POPUP_" + std::string(kind) + "_JACKPOT";
  return jackpot.DisplayName;
}

void SlotsWinnerController::Given(const SlotsWinner& winner) {
  m_name = QString::fromStdString(shell::PlayerName(winner.Name));
  m_jackpot = QString::fromStdString(winner.Jackpot);
  m_chips = winner.Chips;
}

engine::Routine SlotsWinnerController::Stay() {
  co_await engine::NextFrame();
  Set(m_isShown, true);
  co_await engine::Seconds(SecondsShown);
  Set(m_isShown, false);
  co_await engine::Seconds(SecondsOfFade);
  if (InScene()) Get<engine::Scenes>().Unload(*InScene());
}

}  // namespace slots
