#pragma once
#include <QtCore/QVariantList>
#include <string>
#include <vector>

#include "liveops/live_ops_service.h"
#include "portal/rewards/purchase_rewards.h"
#include "quillongames/api/liveops/operation.pb.h"
#include "shell/module_controller.h"

namespace economy {

// The shop: packs of chips for money, and some for nothing every hour.
class PaymentsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QVariantList packs MEMBER m_packs NOTIFY packsChanged)  // the last price point first
  Q_PROPERTY(bool isBuying MEMBER m_isBuying NOTIFY changed)
  Q_PROPERTY(bool canClose MEMBER m_canClose NOTIFY changed)
  Q_PROPERTY(bool hasGift MEMBER m_hasGift NOTIFY changed)
  Q_PROPERTY(qlonglong gift MEMBER m_hourlyReward NOTIFY changed)
  Q_PROPERTY(QString giftButton MEMBER m_giftButton NOTIFY changed)  // in live-ops' own words, if there are any
  Q_PROPERTY(QString giftTime MEMBER m_giftTime NOTIFY changed)      // until it is ready; empty if it is
  Q_PROPERTY(bool isPending MEMBER m_isPending NOTIFY changed)  // something is paid for, and comes with the next pack
  Q_PROPERTY(bool isCollecting MEMBER m_isCollecting NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 Q_SIGNALS:
  void packsChanged();  // seldom: the shelf is built anew

 private:
  void Awake() override;
  void Update(double) override;
  void Destroyed() override;

  void SetData();
  void AddPackages();
  void BuyPack(size_t index);
  void OnPurchase(bool success, int64_t chips);
  void UpdateHourlyBonus();
  void CollectHourlyBonus();
  static void OnCollectHourlyBonus(const liveops::OnSendCallbackResponse& answer, int64_t chips, bool isInShop);
  static void ShowError(const char* title, const char* description);
  void Close();
  void GoBack();
  void Leave();
  void LeaveWithoutChips();

  portal::PurchaseRewards::Claim m_claim;
  std::vector<std::string> m_productIds;  // of the packs
  size_t m_heardPacks = 0;                // whose buttons are listened to
  quillongames::api::liveops::CallbackRequest m_hourlyRequest;
  double m_giftAt = -1;   // on the loop's clock
  double m_leaveAt = -1;  // … when the player may leave a purchase that nobody answers
  bool m_wasFailedPayment = false;

  QString m_title, m_giftButton, m_giftTime;
  QVariantList m_packs;
  qlonglong m_hourlyReward = 0;
  bool m_isBuying = false, m_canClose = true, m_hasGift = false, m_isPending = false, m_isCollecting = false;
};

}  // namespace economy
