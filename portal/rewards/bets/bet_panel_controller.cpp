#include "portal/rewards/bets/bet_panel_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/scenes.h"
#include "portal/events.h"
#include "profile/user_session_data.h"

namespace portal {
namespace {

// A win of nothing is not shown.
QString WinText(int64_t amount) { return amount ? QString::number(amount) : QString(); }

}  // namespace

BetPanelController* BetPanelController::Instance() {
  return engine::App::Current().Get<engine::Scenes>().FindComponent<BetPanelController>();
}

void BetPanelController::Awake() {
  On("BTN_Spin", [this] {
    ResetWinAmount();
    OnSpinAction();
  });
  On("BTN_FreeSpin", [this] {
    ResetWinAmount();
    OnFreeSpinAction();
  });
  On("BTN_Stop", [this] { OnAutoAction(false); });
  On("BTN_Info", [this] { OnInfoAction(); });
  On("BTN_Increase", [this] { OnBetChangedAction(true, m_model->currentBet); });
  On("BTN_Decrease", [this] { OnBetChangedAction(false, m_model->currentBet); });
  OnToggle("BTN_Turbo", [this](bool isOn) {
    Set(m_isTurbo, isOn);
    OnTurboAction(isOn);
  });
  OnToggle("BTN_Auto", [this](bool) {
    ResetWinAmount();
    OnAutoAction(true);
  });
  Get<core::UiBus>().On<OnBalanceUpdated>(this, [this](const auto&) { Q_EMIT changed(); });
  SetData();
  LetTouch();
}

bool BetPanelController::CanPay() const { return Get<profile::UserSessionData>().Chips >= CurrentBet(); }

engine::Routine BetPanelController::LetTouch() {
  co_await engine::Seconds(INIT_INTERACTABLE_DELAY);
  Set(m_isTouchable, true);
}

void BetPanelController::SetModel(std::shared_ptr<BetPanelModel> model) {
  if (model->winAmount != m_model->winAmount || model->freeWinAmount != m_model->freeWinAmount) ResetWinsLater();
  m_model = std::move(model);
  SetData();
}

int64_t BetPanelController::CurrentBet() const {
  const size_t index = size_t(m_model->currentBet);
  return index < m_model->bets.size() ? m_model->bets[index] : 0;
}

void BetPanelController::SetCurrentBet(int64_t bet) {
  const auto found = std::find(m_model->bets.begin(), m_model->bets.end(), bet);
  if (found != m_model->bets.end()) SetCurrentBetIndex(int(found - m_model->bets.begin()));
}

void BetPanelController::SetCurrentBetIndex(int index) {
  m_model->currentBet = index;
  SetData();
}

void BetPanelController::SetWinAmount(int64_t amount) {
  m_model->winAmount = amount;
  SetData();
}

void BetPanelController::SetBaseBet(int64_t bet) {
  m_model->baseBet = bet;
  SetData();
}

void BetPanelController::SetData() {
  if (m_model->free != m_isFree) SwitchLayout();
  m_isShown = m_model->enabled;
  m_isTurbo = m_model->turbo;
  m_isAuto = m_model->auto_;
  m_bet = QString::number(CurrentBet());
  if (m_model->winAmount) {
    m_win = WinText(m_model->winAmount);
    if (m_isAuto) ResetWinsLater();
  }
  m_freeTries = QString::number(m_model->freeTries);
  m_freeBet = QString::number(m_model->freeBetAmount);
  if (m_model->freeWinAmount) m_freeWin = WinText(m_model->freeWinAmount);
  m_freeTotalWin = WinText(m_model->freeTotalWinAmount);
  Q_EMIT changed();
}

// Free spins begin with the bet and the win that brought them.
void BetPanelController::SwitchLayout() {
  m_isFree = m_model->free;
  m_win.clear();
  m_freeWin.clear();
  m_freeTotalWin.clear();
  m_model->freeBetAmount = CurrentBet();
  m_model->freeWinAmount = m_model->winAmount;
}

void BetPanelController::ResetWinAmount() {
  m_model->winAmount = m_model->freeWinAmount = 0;
  ClearWins();
}

engine::Routine BetPanelController::ResetWinsLater() {
  if (std::exchange(m_calledReset, true)) co_return;
  co_await engine::Seconds(RESET_WIN_DELAY);
  ClearWins();
}

void BetPanelController::ClearWins() {
  m_calledReset = false;
  m_win.clear();
  m_freeWin.clear();
  Q_EMIT changed();
}

}  // namespace portal
