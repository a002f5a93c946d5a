#pragma once
#include <QtCore/QVariant>
#include <memory>

#include "liveops/live_ops_service.h"
#include "portal/rewards/ads/rewarded_ad.h"
#include "portal/rewards/videos/rewarded_video_model.h"
#include "shell/module_controller.h"

namespace portal {

// Pays chips for videos: each that is watched to its end takes the player a step further, until all steps of the
// period are done.
class RewardedVideoController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList steps MEMBER m_steps NOTIFY changed)  // each with its amount and its state
  Q_PROPERTY(int shownSteps MEMBER m_shownSteps NOTIFY changed)
  Q_PROPERTY(int next MEMBER m_next NOTIFY changed)  // where the slider stands
  Q_PROPERTY(QString available MEMBER m_available NOTIFY changed)
  Q_PROPERTY(QString restart MEMBER m_restart NOTIFY changed)
  Q_PROPERTY(bool hasVideo MEMBER m_hasVideo NOTIFY changed)  // there is one left in this period
  Q_PROPERTY(bool isReady MEMBER m_isReady NOTIFY changed)    // and it can start now
  Q_PROPERTY(qlonglong toCollect MEMBER m_toCollect NOTIFY changed)
  Q_PROPERTY(bool isCollecting MEMBER m_isCollecting NOTIFY changed)

 public:
  explicit RewardedVideoController(QObject* parent = nullptr);

  // Videos that still pay in this period.
  static int GetPendingAds();
  static void TellWatched();  // that there are more or fewer of them

 private:
  void Awake() override;
  void Start() override;

  void ShowVideo();
  void ShowError(const char* title, const char* description);
  void Ended(RewardedAd::Ending how);
  void Report();
  void Reported(const liveops::OnSendCallbackResponse& answer, int32_t chips);
  void FindOut();
  void EndReport(bool isBanned);
  void ReportNextStep();
  void Refresh(int32_t chips);
  bool TakeLadder(const liveops::api::RefreshResponse& answer);  // whether there is one
  void TakeLadder();
  engine::Routine Advance();
  void OfferToCollect();
  void Leave();
  engine::Routine Collect();

  void SetData();
  void SetShowButton();
  engine::Routine ShowSteps();
  engine::Routine KeepReady();
  engine::Routine CountDown();

  RewardedAd m_ad;
  RewardedVideoModel m_model;
  std::shared_ptr<const quillongames::api::liveops::VideoAdsPopup> m_videoAdpopup;
  int32_t m_rewardsToCollect = 0;
  bool m_isNextStepAsked = false;
  bool m_isInDoubt = false;   // whether the last step was paid
  bool m_completing = false;  // a video has been watched, and its step is on its way

  QVariantList m_steps;
  int m_shownSteps = 0, m_next = 0;
  QString m_available, m_restart;
  bool m_hasVideo = false, m_isReady = false, m_isCollecting = false;
  qlonglong m_toCollect = 0;
};

}  // namespace portal
