#include "slots/wins/slots_level_up_controller.h"

#include "shell/sound/music.h"
#include "slots/lobby/lobby_list.h"
#include "slots/lobby/lobby_sounds.h"
#include "slots/platform/account.h"

namespace slots {

SlotsLevelUp SlotsLevelUp::Of(const SpinSlot::Answer& told) {
  auto& app = engine::App::Current();
  const auto& account = app.Get<Account>();
  const auto& user = app.Get<login::KlavionService>().AccountResponse;
  SlotsLevelUp level{.Level = told.NewLevelName,
                     .Bonus = told.NewLevelReachedBonusAmount,
                     .Gift = told.NewLevelGiftCoinsAmount,
                     .TimerBonus = told.NewLevelTimerBonusAmount,
                     .NextBonus = told.NextLevelUpBonusAmount};
  if (user && told.NewLevelMaxBet > user->MaxLineBetAmount) level.LineBet = told.NewLevelMaxBet;
  const auto closed = ClosedMachines();
  for (const auto& game : account.Lobby().Games)
    if (game.OpenOnLevel > account.Level() && game.OpenOnLevel <= std::atoi(told.NewLevelName.c_str()) &&
        !closed.contains(game.GameId))
      level.Machine = game.Name;
  return level;
}

void SlotsLevelUpController::Given(const SlotsLevelUp& level) {
  m_level = QString::fromStdString(level.Level);
  m_machine = QString::fromStdString(level.Machine);
  m_bonus = level.Bonus;
  m_gift = level.Gift;
  m_lineBet = level.LineBet;
  m_timerBonus = level.TimerBonus;
  m_nextBonus = level.NextBonus;
  m_isAutomatic = level.IsAutomatic;
  m_owed.Owe(level.Bonus);
}

void SlotsLevelUpController::Awake() {
  On("BTN_Collect", [this] {
    if (m_canCollect) Collect();
  });
  Get<shell::Music>().Jingle("jingle-level");
  Wake();
}

engine::Routine SlotsLevelUpController::Wake() {
  co_await engine::Seconds(SecondsToRead);
  Set(m_canCollect, true);
  if (!m_isAutomatic) co_return;
  co_await engine::Seconds(SecondsUntilItself);
  if (m_canCollect) Collect();
}

engine::Routine SlotsLevelUpController::Collect() {
  m_canCollect = false;
  Set(m_isCollecting, true);
  Get<LobbySounds>().Play("11_Collect");
  m_owed.Take();
  Get<Account>().Refresh();  // tells the balance, whether or not the last one held the bonus
  co_await engine::Seconds(SecondsToCollect);
  Unload();
}

}  // namespace slots
