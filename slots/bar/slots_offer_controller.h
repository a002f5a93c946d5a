#pragma once
#include <QtCore/QVariantList>

#include "portal/events.h"
#include "portal/rewards/purchase_rewards.h"
#include "shell/module_controller.h"
#include "shell/toolkit/motion/countdown_component.h"
#include "slots/bar/slots_offer.h"

namespace slots {

// Sells what the slots' platform offers, until its time is over.
class SlotsOfferController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList packs MEMBER m_packs NOTIFY changed)
  Q_PROPERTY(bool isChest MEMBER m_isChest NOTIFY changed)
  Q_PROPERTY(shell::CountdownComponent* time READ Time CONSTANT)
  Q_PROPERTY(int buying MEMBER m_buying NOTIFY changed)  // the pack's place; below 0 for none

 public:
  using Arguments = SlotsOffer;
  using ModuleController::ModuleController;
  void Given(const SlotsOffer& offer) { m_offer = offer; }

 private:
  shell::CountdownComponent* Time() { return &m_time; }
  void Awake() override;
  void Buy(int number);
  void OnResult(const portal::OnIAPResult& result);
  void GoOn();
  void Leave();

  SlotsOffer m_offer;
  QVariantList m_packs;
  bool m_isChest = false;
  shell::CountdownComponent m_time;
  int m_buying = -1;
  portal::PurchaseRewards::Claim m_claim;
};

}  // namespace slots
