#include "shell/lifecycle/background_manager.h"

#include "content/end_points_configuration.h"
#include "core/event_bus.h"
#include "core/game_manager.h"
#include "engine/device.h"
#include "engine/doors/rewarded_ads.h"
#include "engine/loop.h"
#include "engine/system.h"
#include "shell/portal_events.h"

namespace shell {
namespace {

struct BackgroundResponse {
  double BackgroundTimeout = 0;
  FIELDS(BackgroundTimeout)
};

}  // namespace

BackgroundManager::BackgroundManager() {
  m_systemLanguage = Get<engine::Device>().Facts().LanguageCode3;  // the device hears of a return before we do
  AskForLimit();

  BypassBetween<LinkStarted, LinkCompleted>();
  BypassBetween<ConnectStarted, ConnectCompleted>();
  BypassBetween<PaymentStarted, PaymentCompleted>();
  Get<engine::RewardedAds>().OnNotice(this, [this](const engine::RewardedAds::Notice& notice) {
    using Moment = engine::RewardedAds::Moment;
    if (notice.What == Moment::Loaded) OnBypassStarted();
    if (notice.What == Moment::LoadFailed || notice.What == Moment::DisplayFailed || notice.What == Moment::Hidden ||
        notice.What == Moment::Rewarded)
      OnBypassFinished();
  });

  auto& system = Get<engine::System>();
  system.OnPause(this, [this](bool isPaused) { m_wasPaused |= isPaused; });
  system.OnFocus(this, [this](bool hasFocus) {
    CheckAppStatus(hasFocus);
    if (hasFocus) m_bypassTimeoutCheck = m_wasPaused = false;
  });
}

template <class Started, class Finished>
void BackgroundManager::BypassBetween() {
  auto& bus = Get<core::UiBus>();
  bus.On<Started>(this, [this](const Started&) { OnBypassStarted(); });
  bus.On<Finished>(this, [this](const Finished&) { OnBypassFinished(); });
}

void BackgroundManager::AskForLimit() {
  const std::string& address = Get<content::EndPointsConfiguration>().backgroundMaxTime;
  if (address.empty()) return;
  Get<engine::Web>().Get(address, {this, [this](const auto& answer) { TakeLimit(answer.Data); }});
}

void BackgroundManager::TakeLimit(const engine::WebAnswer& answer) {
  if (!answer.WasReached()) return;
  BackgroundResponse limit;
  const bool isAnswered = answer.Status == 200 || answer.Status == 304;
  // Without a limit in it every return would start the app anew.
  if (isAnswered && core::FromJson(answer.Body, limit) && limit.BackgroundTimeout > 0)
    m_maxTimePaused = limit.BackgroundTimeout;
  else
    qWarning("[BackgroundManager]: Error getting max. time in background App.");
}

void BackgroundManager::OnBypassStarted() { m_bypassTimeoutCheck = true; }

void BackgroundManager::OnBypassFinished() {
  m_initTimePause = engine::Loop::Current().RealTime();
  m_bypassTimeoutCheck = false;
}

void BackgroundManager::CheckAppStatus(bool hasFocus) {
  if (!m_isEnabled || m_bypassTimeoutCheck) return;
  const double now = engine::Loop::Current().RealTime();
  const std::string language = Get<engine::Device>().Facts().LanguageCode3;
  if (!hasFocus) {
    m_initTimePause = now;
    m_systemLanguage = language;
    return;
  }
  // Beside other windows on a desktop the app has lost the focus, but it has never been away.
  const bool isOutdated = (m_wasPaused && now - m_initTimePause > m_maxTimePaused) || language != m_systemLanguage;
  if (!isOutdated || Get<core::GameManager>().GameState() < core::GameState::MainLobby) return;
  qWarning("[BackgroundManager]: Detected max time pause exceeded.");
  Get<core::UiBus>().Send(OnSessionFinished());
  Get<core::GameManager>().ReLaunchApp();
}

}  // namespace shell
