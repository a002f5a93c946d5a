#pragma once
#include <chrono>
#include <optional>

#include "portal/events.h"
#include "portal/lobby/super_daily_bonus.h"
#include "portal/rewards/purchase_rewards.h"
#include "portal/rewards/wheel/wheel_controller.h"

namespace economy {

// A spin for money, which follows the wheel of the day. What it stops on has been drawn before the player pays, and the
// payment credits it: from then on the screen is left by collecting.
class SuperDailyBonusController : public portal::WheelController, public portal::ISuperDailyBonusController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(qlonglong mostChips MEMBER m_mostChips NOTIFY changed)
  Q_PROPERTY(QString price MEMBER m_price NOTIFY changed)  // as the store writes it
  Q_PROPERTY(QString skin MEMBER m_skin NOTIFY changed)    // "xmas", "normal" …
  Q_PROPERTY(bool itsLastChance MEMBER m_itsLastChance NOTIFY changed)
  Q_PROPERTY(bool isPaying MEMBER m_isPaying NOTIFY changed)
  Q_PROPERTY(bool isForSale MEMBER m_isForSale NOTIFY changed)
  Q_PROPERTY(bool canClose MEMBER m_canClose NOTIFY changed)

 public:
  using WheelController::WheelController;
  void SetData(const liveops::SuperDailyBonus& offer) override { m_data = offer; }
  // One to be looked at: it neither sells nor turns.
  struct Arguments {
    liveops::SuperDailyBonus Sample;
  };
  void Given(const Arguments& given) {
    m_data = given.Sample;
    m_isForSale = false;
  }

 private:
  void Awake() override;
  void Destroyed() override;
  void Appear();
  engine::Routine EndLastChance(std::chrono::sys_seconds end);
  void SetPrice(const std::string& price) { Set(m_price, price); }

  void PayProcess();
  void OnResult(const portal::OnIAPResult& result);
  void UnlockRoulette(bool hasCredited);
  void SpinRoulette();
  engine::Routine SoundSpinning();
  void Stopped() override;
  engine::Routine CollectReward();
  void Close();
  void FadeMusic(double to);

  std::optional<liveops::SuperDailyBonus> m_data;
  std::vector<int64_t> m_numbers;
  portal::PurchaseRewards::Claim m_claim;
  int64_t m_credited = 0;
  bool m_isByPlayer = false;  // who closes it
  engine::Voice m_music;
  double m_musicVolume = 0;
  engine::Motion m_fading;

  qlonglong m_mostChips = 0;
  QString m_price, m_skin;
  bool m_itsLastChance = false, m_isPaying = false, m_canClose = true, m_isForSale = true;
};

}  // namespace economy
