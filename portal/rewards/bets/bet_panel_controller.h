#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/component.h"
#include "engine/signal.h"

namespace portal {

// What the bar under a web slot shows.
struct BetPanelModel {
  bool enabled = true;  // the bar is there
  bool turbo = false;
  bool auto_ = false;  // the game spins by itself
  int currentBet = 0;  // among the bets
  std::vector<int64_t> bets = {0};
  int64_t winAmount = 0;
  int64_t baseBet = 0;
  // A series of free spins has a layout of its own.
  bool free = false;
  int freeTries = 0;
  int64_t freeBetAmount = 0, freeWinAmount = 0, freeTotalWinAmount = 0;
};

// The bar under a slot game that runs as a web page. It holds no rules: it tells what the player wants, and whoever
// speaks with the page writes the game's answers into the model:
//   BetPanelController::Instance()->OnSpinAction.Add(this, [this] { Spin(); });
class BetPanelController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(bool isFree MEMBER m_isFree NOTIFY changed)
  Q_PROPERTY(bool isAuto MEMBER m_isAuto NOTIFY changed)
  Q_PROPERTY(bool isTurbo MEMBER m_isTurbo NOTIFY changed)
  Q_PROPERTY(bool hasTurbo READ HasTurbo NOTIFY changed)            // not every game does
  Q_PROPERTY(bool isTouchable MEMBER m_isTouchable NOTIFY changed)  // not in its first second
  Q_PROPERTY(bool actionsEnabled READ ActionsEnabled WRITE SetActionsEnabled NOTIFY changed)
  Q_PROPERTY(QString bet MEMBER m_bet NOTIFY changed)
  Q_PROPERTY(bool canPay READ CanPay NOTIFY changed)
  Q_PROPERTY(int leaps MEMBER m_leaps NOTIFY changed)  // of the bet, from one end to the other
  Q_PROPERTY(QString win MEMBER m_win NOTIFY changed)
  Q_PROPERTY(QString freeTries MEMBER m_freeTries NOTIFY changed)
  Q_PROPERTY(QString freeBet MEMBER m_freeBet NOTIFY changed)
  Q_PROPERTY(QString freeWin MEMBER m_freeWin NOTIFY changed)
  Q_PROPERTY(QString freeTotalWin MEMBER m_freeTotalWin NOTIFY changed)

 public:
  static constexpr double RESET_WIN_DELAY = 5, INIT_INTERACTABLE_DELAY = 1;

  explicit BetPanelController(QObject* parent = nullptr) : Component(parent) {}

  // Null if no web slot is open.
  static BetPanelController* Instance();

  engine::Signal<> OnSpinAction, OnFreeSpinAction, OnInfoAction;
  engine::Signal<bool, int> OnBetChangedAction;  // up or down, from this bet
  engine::Signal<bool> OnAutoAction, OnTurboAction;

  // Change it in place, then set it again to show it. A new one with other wins clears the old ones a little later.
  const std::shared_ptr<BetPanelModel>& Model() const { return m_model; }
  void SetModel(std::shared_ptr<BetPanelModel> model);

  int64_t CurrentBet() const;
  void SetCurrentBet(int64_t bet);  // nothing if there is no such bet
  int CurrentBetIndex() const { return m_model->currentBet; }
  void SetCurrentBetIndex(int index);
  void ShowLeap() { Set(m_leaps, m_leaps + 1); }
  int64_t WinAmount() const { return m_model->winAmount; }
  void SetWinAmount(int64_t amount);
  int64_t BaseBet() const { return m_model->baseBet; }
  void SetBaseBet(int64_t bet);
  bool ActionsEnabled() const { return m_actionsEnabled; }
  void SetActionsEnabled(bool enabled) { Set(m_actionsEnabled, enabled); }
  void ResetWinAmount();

 private:
  void Awake() override;
  bool HasTurbo() const { return OnTurboAction.HasListeners(); }
  bool CanPay() const;
  engine::Routine LetTouch();
  void SetData();
  void SwitchLayout();
  engine::Routine ResetWinsLater();
  void ClearWins();

  std::shared_ptr<BetPanelModel> m_model = std::make_shared<BetPanelModel>();
  bool m_calledReset = false;

  bool m_isShown = true, m_isFree = false, m_isAuto = false, m_isTurbo = false;
  bool m_isTouchable = false, m_actionsEnabled = true;
  int m_leaps = 0;
  QString m_bet, m_win, m_freeTries, m_freeBet, m_freeWin, m_freeTotalWin;
};

}  // namespace portal
