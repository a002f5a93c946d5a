#include "slots/lobby/slots_strip_controller.h"

#include "core/navigation.h"
#include "engine/ask.h"
#include "shell/for_qml.h"
#include "slots/bar/visit.h"
#include "slots/best/best_players.h"
#include "slots/lobby/lobby_sounds.h"
#include "slots/platform/account.h"
#include "slots/platform/gifts.h"

namespace slots {

void SlotsStripController::Awake() {
  On("BTN_Timer", [this] {
    if (m_isReady && !m_isCollecting) Collect();
  });
  On("BTN_Best", [] { engine::App::Current().Get<core::INavigationService>().LoadScene("SlotsBestScene"); });
  Get<Account>().OnChanged.Add(this, [this] { Read(); });
  Get<Gifts>().OnChanged.Add(this, [this] { Read(); });
  Read();
  Get<Gifts>().Refresh();  // friends return what they get
  ReadBest();
}

void SlotsStripController::Read() {
  const auto& account = Get<Account>();
  const auto& waiting = Get<Gifts>().Active();
  m_bonus = account.TimerBonusAmount();
  m_hasBonus = account.Lobby().IsTimerBonusEnabled;
  m_hasGifts = Account::IsSocial() && account.Lobby().IsGiftsEnabled;
  m_gifts = int(waiting.ActiveGifts.size() + waiting.FreeSpinsGifts.size());
  const int seconds = account.SecondsRemainingToCollectTimerBonus();
  m_isReady = seconds == 0;
  if (seconds > 0)
    m_countdown.ActivateCountdown(seconds, [this] { Set(m_isReady, true); });
  else
    m_countdown.DeactivateCountdown();
  Q_EMIT changed();
}

engine::Routine SlotsStripController::ReadBest() {
  co_await Get<Platform>().Ready();
  if (!Get<Account>().Lobby().IsLeaderBoardEnabled) co_return;
  const auto told = co_await Get<Platform>().Ask(GetLeaderBoardInfo{});
  if (!told) co_return;
  auto best = Ranking(told.Data.GlobalsData);
  if (best.size() > BestShown) best.resize(BestShown);
  Set(m_best, shell::ForQml(best));
}

// The platform pays first; then the chips fly.
engine::Routine SlotsStripController::Collect() {
  Set(m_isCollecting, true);
  const auto told = co_await engine::Ask(&TimerBonus::Collect);
  if (told) {
    Get<LobbySounds>().Play("11_Collect");
    Set(m_isPouring, true);
    co_await engine::Seconds(SecondsOfChips);
    Set(m_isPouring, false);
  }
  Set(m_isCollecting, false);
}

}  // namespace slots
