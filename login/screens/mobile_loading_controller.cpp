#include "login/screens/mobile_loading_controller.h"

#include <algorithm>

#include "content/end_points_configuration.h"
#include "core/event_bus.h"
#include "engine/packed.h"
#include "engine/web.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/tracking/tracking_client_analytics_sdk.h"

namespace login {
namespace {

constexpr double HalfWay = 0.5;  // as far as the bar goes before all is there
constexpr double WithoutAnalytics = 0.85;

}  // namespace

void MobileLoadingController::Init() {
  m_start = engine::Loop::Current().RealTime();
  if (m_waitForAnalytics) {
    m_isAnalyticsReady = Get<telemetry::TrackingClientAnalyticsSdk>().IsInitialized();
    Get<core::UiBus>().On<telemetry::OnAnalyticsSdkInitialized>(this,
                                                                [this](const auto&) { m_isAnalyticsReady = true; });
  }
  LoadTexts();
  LoadRemoteStuff();
}

void MobileLoadingController::LoadTexts() {
  for (const std::string& file : {std::string("MobileLocalization.json"), m_countriesFile.toStdString()})
    if (const auto texts = engine::Packed::Read(file); texts && !file.empty())
      Get<shell::MobileLocalization>().ParseLocalizationData(texts.Data);
}

engine::Routine MobileLoadingController::LoadRemoteStuff() {
  const auto& endPoints = Get<content::EndPointsConfiguration>();
  const std::pair<std::string, FileType> files[] = {{endPoints.remoteManifest, FileType::General},
                                                    {endPoints.remoteABManifes, FileType::ABTest},
                                                    {endPoints.activeTournament, FileType::Tournament}};
  for (const auto& [address, type] : files) {
    co_await engine::RealSeconds(0.1);
    Load(address, type);
  }
}

void MobileLoadingController::Load(const std::string& address, FileType type) {
  Get<engine::Web>().Get(address, {this, [this, type](const engine::Result<engine::WebAnswer>& answer) {
                                     if (answer) Get<content::RemoteService>().SaveConfig(answer.Data.Body, type);
                                     if (type == FileType::General) m_hasRemoteConfig = true;
                                   }});
}

void MobileLoadingController::Show(bool pShow, bool pHidden, bool pSilent) {
  MobileScreen::Show(pShow, pHidden, pSilent);
  m_isRunning = pShow;
  if (pShow) Set(m_progress, 0.0);
}

void MobileLoadingController::Update(double seconds) {
  if (!m_isRunning || engine::Loop::Current().RealTime() - m_start < INIT_ANIMATION) return;
  if (m_progress >= HalfWay && m_isAnalyticsReady) {
    if (!m_hasRemoteConfig) return;
    m_isRunning = false;
    Set(m_progress, 1.0);
    NotifyLoadingComplete();
  } else {
    const double end = m_isAnalyticsReady ? HalfWay : WithoutAnalytics;
    Set(m_progress, std::min(end, m_progress + seconds * LOADING_SPEED));
  }
}

engine::Routine MobileLoadingController::NotifyLoadingComplete() {
  qInfo("NotifyLoadingComplete");
  co_await engine::RealSeconds(1);
  OnLoadingComplete();
}

}  // namespace login
