#include "portal/rewards/videos/rewarded_video_controller.h"

#include "core/event_bus.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "portal/rewards/countdown_texts.h"
#include "portal/rewards/daily_gifts.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"

namespace portal {

using liveops::LiveOpsService;
using shell::ClipType;
using shell::MobileLocalization;
using shell::operator""_text;

namespace {

constexpr const char* META_INFO = "watch_videos";
constexpr double SecondsBetweenTries = 1.5;
constexpr double TimeSpawnGifts = 0.4;
constexpr double SliderSeconds = 1;
constexpr double CollectSoundSeconds = 0.8;  // then the chips arrive
constexpr double END_COLLECT_ANIMATION = 1;
constexpr int Notes = 8;

}  // namespace

RewardedVideoController::RewardedVideoController(QObject* parent) : ModuleController(parent), m_ad(META_INFO) {}

int RewardedVideoController::GetPendingAds() {
  const auto popup = engine::App::Current().Get<LiveOpsService>().GetVideoAdPopup();
  return popup ? RewardedVideoModel(*popup).pendingVideos : 0;
}

void RewardedVideoController::Awake() {
  const auto show = [this] {
    TakeLadder();
    m_next = m_model.NextStep();
    SetData();
    SetShowButton();
  };
  show();
  // A new day begins while the player looks at it.
  Get<DailyGifts>().OnRenewed.Add(this, [this, show] {
    if (!m_completing && !m_isCollecting && m_rewardsToCollect == 0) show();
  });

  On("BTN_FreeChips", [this] { ShowVideo(); });
  for (const char* way : {"BTN_Close", "BTN_Background", "BTN_Collect"}) On(way, [this] { Leave(); });
}

void RewardedVideoController::Start() {
  ShowSteps();
  KeepReady();
  CountDown();
}

void RewardedVideoController::SetData() {
  m_steps.clear();
  const auto states = StatesOf(m_model.rewards);
  for (size_t i = 0; i < states.size(); ++i)
    m_steps.append(
        QVariantMap{{QStringLiteral("amount"), QString::fromStdString(StepAmount(m_model.rewards[i].amount))},
                    {QStringLiteral("state"), int(states[i])}});
  m_hasVideo = m_model.CanSee() && m_model.rewardsToCollect == 0;
  m_toCollect = m_model.rewardsToCollect;
  m_available = QStringLiteral("%1/%2").arg(std::max(0, m_model.pendingVideos)).arg(m_steps.size());
  Q_EMIT changed();
}

void RewardedVideoController::SetShowButton() {
  Set(m_isReady, m_ad.IsReady() && m_model.CanSee() && !m_completing && !m_ad.IsShowing());
}

engine::Routine RewardedVideoController::ShowSteps() {
  for (int i = 0; i < m_steps.size(); ++i) {
    Set(m_shownSteps, i + 1);
    Get<engine::Sound>().Play("qrc:/sounds/note" + std::to_string(std::min(i + 1, Notes)) + ".wav", {.Volume = 0.6});
    co_await engine::Seconds(TimeSpawnGifts);
  }
}

engine::Routine RewardedVideoController::KeepReady() {
  for (;;) {
    SetShowButton();
    m_ad.Preload();
    co_await engine::Seconds(SecondsBetweenTries);
  }
}

engine::Routine RewardedVideoController::CountDown() {
  while (m_videoAdpopup) {
    const auto left = InTwoUnits(Get<LiveOpsService>().CountdownOf(m_videoAdpopup->recurrent_timer()).SecondsLeft());
    Set(m_restart, QString::fromStdString(left.empty() ? MobileLocalization::Get("RESTARTING")
                                                       : MobileLocalization::Get("VIDEOS_RESTART", left)));
    co_await engine::Seconds(1);
  }
}

void RewardedVideoController::ShowVideo() {
  if (m_completing || m_ad.IsShowing()) return;
  if (m_ad.IsReady() && m_model.CanSee()) {
    m_ad.Show([this](auto how) { Ended(how); });
    return SetShowButton();
  }
  ShowError("NOT_AVAILABLE_VIDEO_TITLE"_text, "NOT_AVAILABLE_VIDEO_DESCRIPTION"_text);
}

void RewardedVideoController::ShowError(const char* title, const char* description) {
  shell::Ask({.title = title, .description = description, .success = "ACCEPT"});
}

void RewardedVideoController::Ended(RewardedAd::Ending how) {
  if (how == RewardedAd::Ending::Dismissed) ShowError("VIDEO_ERROR_TITLE"_text, "VIDEO_ERROR_DESCRIPTION"_text);
  if (how == RewardedAd::Ending::Rewarded) {
    m_isNextStepAsked = false;
    std::exchange(m_isInDoubt, false) ? ReportNextStep() : Report();
  }
  SetShowButton();
}

// The backend pays for the callback, also if the player has left the screen by then.
void RewardedVideoController::Report() {
  m_completing = true;
  const size_t watched = size_t(m_model.NextStep());
  const int32_t chips = watched < m_model.rewards.size() ? m_model.rewards[watched].amount : 0;
  auto& liveOps = Get<LiveOpsService>();
  const auto reported = [screen = QPointer(this), chips,
                         visit = Get<net::SessionService>().Token()](const liveops::OnSendCallbackResponse& answer) {
    if (screen && !screen->IsClosing()) return screen->Reported(answer, chips);
    auto& app = engine::App::Current();
    // The balance of a later sign-in may hold them, or is somebody else's.
    if (answer && visit == app.Get<net::SessionService>().Token())
      app.Get<core::UiBus>().Send(OnBalanceUpdated{.Balance = -chips, .IsDelta = true});
    app.Get<TrueBalance>().CheckAnywhere();
  };
  liveOps.SendCallbackRequest(m_videoAdpopup->collect_button().callback_request(), {&liveOps, reported});
}

void RewardedVideoController::Reported(const liveops::OnSendCallbackResponse& answer, int32_t chips) {
  if (answer) {
    m_isInDoubt = false;
    m_rewardsToCollect += chips;  // until the portal tells which step it was
    return Refresh(chips);
  }
  qWarning("[RewardedVideoController] ERROR on SendCallbacRequest, error: %s", answer.Error.c_str());
  // This step was paid on another device already. The video counts for the next one.
  if (answer.Code == engine::Status::FailedPrecondition && !std::exchange(m_isNextStepAsked, true))
    return ReportNextStep();
  if (answer.MayHaveHappened && !m_isInDoubt) return FindOut();
  ShowError("PRIZE_NOT_PAID_TITLE"_text, "PRIZE_NOT_PAID"_text);
  // Unknown says that this player gets no more, and after its last try arrives as Cancelled. So does a lost line, but
  // there was one a moment ago.
  EndReport(std::exchange(m_isInDoubt, false));
}

// The same call tells whether it was paid, once something else shows that there is a line.
void RewardedVideoController::FindOut() {
  m_isInDoubt = true;
  Get<LiveOpsService>().Refresh<liveops::api::AfterVideoAd>({this, [this](const liveops::OnSendRefreshResponse& other) {
                                                               if (other) return Report();
                                                               ShowError("PRIZE_NOT_PAID_TITLE"_text,
                                                                         "ANSWER_LOST"_text);
                                                               Get<TrueBalance>().CheckAnywhere();
                                                               EndReport(false);
                                                             }});
}

void RewardedVideoController::EndReport(bool isBanned) {
  m_model.banned = isBanned;
  m_completing = false;
  SetData();
  SetShowButton();
}

void RewardedVideoController::ReportNextStep() {
  Get<LiveOpsService>().Refresh<liveops::api::AfterVideoAd>(
      {this, [this](const liveops::OnSendRefreshResponse& answer) {
         if (answer && TakeLadder(answer.Data) && m_model.CanSee()) return Report();
         EndReport(false);
       }});
}

bool RewardedVideoController::TakeLadder(const liveops::api::RefreshResponse& answer) {
  if (!Get<LiveOpsService>().RefreshVideoAdPopup(answer.liveops())) return false;
  TakeLadder();
  TellWatched();
  return true;
}

void RewardedVideoController::Refresh(int32_t chips) {
  Get<LiveOpsService>().Refresh<liveops::api::AfterVideoAd>(
      {this, [this, chips](const liveops::OnSendRefreshResponse& answer) {
         if (!answer) {
           qWarning("[RewardedVideoController] ERROR on AfterVideoAd SendRefreshRequest, error: %s",
                    answer.Error.c_str());
           m_completing = false;
           OfferToCollect();
           return SetShowButton();
         }
         const auto before = m_model.rewards;
         if (TakeLadder(answer.Data)) {
           const size_t paid = size_t(m_videoAdpopup->stage()) - 1;
           if (paid < before.size()) m_rewardsToCollect += before[paid].amount - chips;
           return void(Advance());
         }
         m_model.banned = true;  // there are no more videos
         m_completing = false;
         OfferToCollect();
       }});
}

void RewardedVideoController::TakeLadder() {
  m_videoAdpopup = Get<LiveOpsService>().GetVideoAdPopup();
  if (m_videoAdpopup) m_model = RewardedVideoModel(*m_videoAdpopup);
  qInfo("[RewardVideoController]: Ads Model: %s", core::ToLog(m_model).c_str());
}

void RewardedVideoController::TellWatched() {
  auto& app = engine::App::Current();
  const auto& liveOps = app.Get<LiveOpsService>();
  const auto popup = liveOps.GetVideoAdPopup();
  if (!popup) return;
  const auto left = liveOps.CountdownOf(popup->recurrent_timer()).SecondsLeft();
  app.Get<core::UiBus>().Send(OnVideoWatched{.PendingAds = GetPendingAds(), .TimeSpan = std::chrono::seconds(left)});
}

engine::Routine RewardedVideoController::Advance() {
  Get<shell::SoundService>().Play(ClipType::PRIZE_READY);
  Set(m_next, m_model.NextStep());
  co_await engine::Seconds(SliderSeconds);
  m_completing = false;
  OfferToCollect();
}

void RewardedVideoController::OfferToCollect() {
  m_model.rewardsToCollect = m_isCollecting ? 0 : m_rewardsToCollect;
  SetData();
}

void RewardedVideoController::Leave() {
  if (m_rewardsToCollect < 1) return Unload();
  if (!m_isCollecting) Collect();
}

engine::Routine RewardedVideoController::Collect() {
  m_toCollect = 0;
  Set(m_isCollecting, true);
  Get<shell::SoundService>().Play(ClipType::PRIZE_COLLECT);
  co_await engine::Seconds(CollectSoundSeconds);
  Get<Purse>().Add(m_rewardsToCollect);
  m_rewardsToCollect = 0;
  if (m_model.pendingVideos < 1) {
    Unload();
    co_return;
  }
  co_await engine::Seconds(END_COLLECT_ANIMATION);
  m_isCollecting = false;
  m_model.rewardsToCollect = 0;
  SetData();
  SetShowButton();
}

}  // namespace portal
