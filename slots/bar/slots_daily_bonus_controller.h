#pragma once
#include <QtCore/QVariantList>

#include "login/klavion/klavion_service.h"
#include "shell/module_controller.h"

namespace slots {

// The slots' own calendar: a bonus for each day in a row. However it is closed, today's is collected, once.
class SlotsDailyBonusController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList days MEMBER m_days NOTIFY changed)  // as a CalendarDay shows them
  Q_PROPERTY(bool isCollecting MEMBER m_isCollecting NOTIFY changed)
  Q_PROPERTY(bool isPaid MEMBER m_isPaid NOTIFY changed)

 public:
  static constexpr int DaysShown = 5;
  static constexpr double SecondsOfChips = 1.5;

  using Arguments = login::GetBrandUserInfoResponse::DailyBonus;
  using ModuleController::ModuleController;
  void Given(const Arguments& bonus);

 private:
  void Awake() override;
  engine::Routine Collect();

  QVariantList m_days;
  bool m_isCollecting = false, m_isPaid = false;
};

}  // namespace slots
