#pragma once
#include <QtCore/QVariant>
#include <cstdint>
#include <string>
#include <vector>

#include "core/described.h"
#include "liveops/live_ops_service.h"
#include "shell/module_controller.h"

namespace portal {

// What a day of the calendar gives. A prize of a newer kind than the app keeps its day, and the portal pays it.
struct RewardsInfo {
  enum class ResourceType { ECONOMIC = 0, BAZAR = 1, BINGO = 2, NEWER };
  ResourceType type = ResourceType::ECONOMIC;
  int64_t value = 0;        // chips, the item's id or the number of bingo cards
  uint64_t extraValue = 0;  // the cards' prize
  std::string bazarItemName;
};

// A calendar with a prize for each day that the player comes back. Today's prize is collected, then explained, and an
// item or cards lead to where they are used. Open it only while live-ops has such a calendar.
class ProgressiveDailyBonusController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString subtitle MEMBER m_subtitle NOTIFY changed)
  Q_PROPERTY(QVariantList days MEMBER m_days NOTIFY changed)
  Q_PROPERTY(QString button MEMBER m_button NOTIFY changed)
  Q_PROPERTY(bool canCollect MEMBER m_canCollect NOTIFY changed)
  Q_PROPERTY(bool isCollecting MEMBER m_isCollecting NOTIFY changed)  // the answer is on its way
  Q_PROPERTY(bool canClose MEMBER m_canClose NOTIFY changed)
  // The second panel: what there was today.
  Q_PROPERTY(bool isSecondStep MEMBER m_isSecondStep NOTIFY changed)
  Q_PROPERTY(QVariantMap today MEMBER m_today NOTIFY changed)
  Q_PROPERTY(QString finalText MEMBER m_finalText NOTIFY changed)

 public:
  struct Arguments {
    bool isFromButton = false;  // today's prize may have been collected already
    double delay = 0;           // seconds; the lobby comes to rest first
  };
  using ModuleController::ModuleController;
  void Given(const Arguments& arguments) { m_arguments = arguments; }

 private:
  void Awake() override;
  void Destroyed() override;
  engine::Routine Initialize();
  void ReadRewards();
  void ShowDays();
  void SetUpCollect();
  engine::Routine CountDown();

  void BeginCollect();
  void AskForGender();
  void Collect();
  engine::Routine LetGo();
  void BonusCollected(const liveops::OnSendCallbackResponse& answer);
  void ShowSecondStep();
  void Continue();
  void KillMe();
  void Track(const char* action) const;
  const RewardsInfo* Today() const;

  Arguments m_arguments;
  std::vector<RewardsInfo> m_rewards;
  uint32_t m_currentRewardIndex = 0;
  int64_t m_shownChips = 0;  // credited before the backend has agreed
  bool m_isOpen = false;

  QString m_title, m_subtitle, m_button, m_finalText;
  QVariantList m_days;
  QVariantMap m_today;
  bool m_canCollect = false, m_isCollecting = false, m_canClose = false, m_isSecondStep = false;
};

}  // namespace portal
