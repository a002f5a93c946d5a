#pragma once
#include <QtCore/QVariantList>

#include "shell/module_controller.h"
#include "shell/toolkit/motion/countdown_component.h"
#include "slots/platform/shop_calls.h"

namespace slots {

// Packs of chips that the platform sells for a while.
struct SlotsOffer {
  static constexpr size_t MostPacks = 3;

  std::vector<PaymentOption> Packs;  // the cheapest first
  double EndsAt = -1;                // on the loop's clock; below 0 if it doesn't

  static SlotsOffer Of(const UserNotification& notice);
};

// Shows them until their time is over. The device's store sells what the portal knows by its code; for all else the
// shop opens.
class SlotsOfferController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList packs MEMBER m_packs NOTIFY changed)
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
  void Close();

  SlotsOffer m_offer;
  QVariantList m_packs;
  shell::CountdownComponent m_time;
  int m_buying = -1;
};

}  // namespace slots
