#pragma once
#include <QtCore/QString>
#include <optional>
#include <vector>

#include "engine/component.h"
#include "engine/latest.h"
#include "engine/tween.h"
#include "portal/events.h"
#include "shell/toolkit/motion/countdown_component.h"

namespace portal {

// What the top bar shows only while the player is at the slot machines: their jackpots, one after the other, and the
// bonus that a timer gives.
class HUDSlotsView : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasJackpot MEMBER m_hasJackpot NOTIFY changed)
  Q_PROPERTY(bool isJackpotShown MEMBER m_isJackpotShown NOTIFY changed)  // not while one goes and the next comes
  Q_PROPERTY(QString jackpotName MEMBER m_jackpotName NOTIFY changed)
  Q_PROPERTY(qint64 jackpotAmount MEMBER m_jackpotAmount NOTIFY changed)
  Q_PROPERTY(bool isBonusReady MEMBER m_isBonusReady NOTIFY changed)
  Q_PROPERTY(shell::CountdownComponent* bonusCountdown READ BonusCountdown CONSTANT)
  Q_PROPERTY(bool hasOffer MEMBER m_hasOffer NOTIFY changed)
  Q_PROPERTY(shell::CountdownComponent* offer READ Offer CONSTANT)  // if it has an end
  Q_PROPERTY(bool hasChest MEMBER m_hasChest NOTIFY changed)
  Q_PROPERTY(qint64 chestAmount MEMBER m_chestAmount NOTIFY changed)
  Q_PROPERTY(bool isChestFull MEMBER m_isChestFull NOTIFY changed)
  Q_PROPERTY(bool hasSideButtons MEMBER m_hasSideButtons NOTIFY changed)

 public:
  static constexpr double UPDATE_JACKPOT_INFO = 5;
  static constexpr int64_t JACKPOT_ANIM_OFFSET = 20'000;
  static constexpr int SLOTS_BONUS_TIME_DEFAULT = 4 * 60 * 60;

  using Component::Component;

  void SetJackpots(std::vector<JackpotData> jackpots);
  // Seconds until the bonus can be collected. The countdown goes on if nobody knows.
  void SetHourlyBonus(std::optional<int32_t> seconds);
  // The player has it. What is told of it next is out of date.
  void HourlyBonusCollected();
  void HourlyBonusStays() { m_isBonusJustCollected = false; }  // it was not paid
  void SetOffer(const OnSlotsOfferTold& offer);
  void SetChest(const OnSlotsChestTold& chest);
  void ShowSlotsTutorial(bool isShown) { Set(m_hasSideButtons, !isShown); }

 private:
  shell::CountdownComponent* BonusCountdown() { return &m_bonusCountdown; }
  shell::CountdownComponent* Offer() { return &m_offer; }
  engine::Routine RotateJackpots();
  void CountDown(int32_t seconds);

  std::vector<JackpotData> m_jackpots;
  engine::Latest m_rotation;
  engine::Motion m_count;
  bool m_hasJackpot = false, m_isJackpotShown = false;
  QString m_jackpotName;
  qint64 m_jackpotAmount = 0;

  shell::CountdownComponent m_bonusCountdown, m_offer;
  bool m_isBonusReady = false, m_isBonusJustCollected = false, m_hasSideButtons = true;
  bool m_hasOffer = false, m_hasChest = false, m_isChestFull = false;
  qint64 m_chestAmount = 0;
};

}  // namespace portal
