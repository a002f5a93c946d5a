#pragma once
#include <QtCore/QVariantList>

#include "shell/module_controller.h"

namespace slots {

// The base of what the portal's buttons open at the slots. A tap beside it closes it.
class SlotsSheetController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of sheets")

 public:
  using ModuleController::ModuleController;

 protected:
  void Awake() override;
  virtual void Read() = 0;  // again whenever the account changes
};

// What the player's level brings.
class SlotsLevelSheetController : public SlotsSheetController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int level MEMBER m_level NOTIFY changed)
  Q_PROPERTY(qlonglong missing MEMBER m_missing NOTIFY changed)  // chips to stake until the next level
  Q_PROPERTY(qlonglong nextBonus MEMBER m_nextBonus NOTIFY changed)
  Q_PROPERTY(qlonglong timerBonus MEMBER m_timerBonus NOTIFY changed)
  Q_PROPERTY(qlonglong mostOnLine MEMBER m_mostOnLine NOTIFY changed)
  Q_PROPERTY(double multiplier MEMBER m_multiplier NOTIFY changed)

 public:
  using SlotsSheetController::SlotsSheetController;

 private:
  void Read() override;

  int m_level = 0;
  qlonglong m_missing = 0, m_nextBonus = 0, m_timerBonus = 0, m_mostOnLine = 0;
  double m_multiplier = 1;
};

// The jackpot that the bar shows right now, and who won it last.
class SlotsJackpotSheetController : public SlotsSheetController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)  // a text's key
  Q_PROPERTY(qlonglong chips MEMBER m_chips NOTIFY counted)
  Q_PROPERTY(bool isHot MEMBER m_isHot NOTIFY changed)
  Q_PROPERTY(QVariantList winners MEMBER m_winners NOTIFY changed)  // name, chips, picture

 public:
  static constexpr size_t WinnersShown = 3;

  using SlotsSheetController::SlotsSheetController;

 Q_SIGNALS:
  void counted();

 private:
  void Awake() override;
  void Read() override;

  QString m_title;
  qlonglong m_chips = 0;
  bool m_isHot = false;
  QVariantList m_winners;
};

// The player's stars, and what the next one needs.
class SlotsStarsController : public SlotsSheetController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int stars MEMBER m_stars NOTIFY changed)
  Q_PROPERTY(QVariantList multipliers MEMBER m_multipliers NOTIFY changed)  // of each star
  Q_PROPERTY(qlonglong points MEMBER m_points NOTIFY changed)
  Q_PROPERTY(qlonglong needed MEMBER m_needed NOTIFY changed)  // 0 after the last

 public:
  using SlotsSheetController::SlotsSheetController;

 private:
  void Awake() override;
  void Read() override;

  int m_stars = 1;
  QVariantList m_multipliers;
  qlonglong m_points = 0, m_needed = 0;
};

}  // namespace slots
