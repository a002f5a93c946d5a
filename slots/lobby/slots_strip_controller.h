#pragma once
#include <QtCore/QVariantList>

#include "engine/component.h"
#include "shell/toolkit/motion/countdown_component.h"

namespace slots {

// Below the machines of the lobby: the timer's bonus, friends' gifts, and who plays best.
class SlotsStripController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasBonus MEMBER m_hasBonus NOTIFY changed)
  Q_PROPERTY(qlonglong bonus MEMBER m_bonus NOTIFY changed)
  Q_PROPERTY(bool isReady MEMBER m_isReady NOTIFY changed)
  Q_PROPERTY(bool isCollecting MEMBER m_isCollecting NOTIFY changed)
  Q_PROPERTY(bool isPouring MEMBER m_isPouring NOTIFY changed)
  Q_PROPERTY(shell::CountdownComponent* countdown READ Countdown CONSTANT)
  Q_PROPERTY(bool hasGifts MEMBER m_hasGifts NOTIFY changed)  // not for every account
  Q_PROPERTY(int gifts MEMBER m_gifts NOTIFY changed)
  Q_PROPERTY(QVariantList best MEMBER m_best NOTIFY changed)

 public:
  static constexpr double SecondsOfChips = 2;
  static constexpr size_t BestShown = 6;

  explicit SlotsStripController(QObject* parent = nullptr) : Component(parent) {}
  ~SlotsStripController() override { EndLife(); }

 private:
  shell::CountdownComponent* Countdown() { return &m_countdown; }
  void Awake() override;
  void Read();
  engine::Routine ReadBest();
  engine::Routine Collect();

  shell::CountdownComponent m_countdown;
  qlonglong m_bonus = 0;
  bool m_isReady = false, m_isCollecting = false, m_isPouring = false, m_hasBonus = true, m_hasGifts = false;
  int m_gifts = 0;
  QVariantList m_best;
};

}  // namespace slots
