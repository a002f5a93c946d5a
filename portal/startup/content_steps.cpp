#include "portal/startup/content_steps.h"

#include <QtCore/QDebug>

#include "content/assets_content_manager.h"
#include "content/preload_bundles.h"
#include "core/storage/player_pref_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace portal {

using core::PlayerPrefUtils;
using core::StartupRun;
using Ended = engine::Result<engine::Nothing>;

namespace {
constexpr const char* ProductId = "Ballomar";
}

void PreloadBundles_StartupElement::Initialize(StartupRun run) {
  Get<content::PreloadBundles>().Load({this, [run](const Ended&) { run.NotifyCompleted(); }});
}

void AssetsContentManager_StartupElement::Prepare() {
  Ask();
  m_hasAsked = true;
}

void AssetsContentManager_StartupElement::Ask() {
  m_answer.reset();
  m_run.reset();
  auto& manager = Get<content::AssetsContentManager>();
  manager.Initialize(ProductId);
  manager.LoadDependencies({this, [this](const Ended& ended) {
                              m_answer = ended;
                              End();
                            }});
}

void AssetsContentManager_StartupElement::Initialize(StartupRun run) {
  if (!std::exchange(m_hasAsked, false)) Ask();
  Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_login_dependencies,
                                               {{"success", "true"}});
  m_run = std::move(run);
  End();
}

// Once the step runs and the answer is there.
void AssetsContentManager_StartupElement::End() {
  if (!m_run || !m_answer) return;
  const auto run = *std::exchange(m_run, {});
  const bool isKnown = m_answer->Ok;
  qInfo("[AssetsContent_StartupElement]: On dependencies loaded: %s", isKnown ? "True" : "False");
  auto& preferences = Get<core::PlayerPrefService>();
  if (isKnown) preferences.SetInt(PlayerPrefUtils::ACMUpdatedKey, 1);
  if (preferences.GetInt(PlayerPrefUtils::ACMUpdatedKey) == 1)
    run.NotifyCompleted();
  else if (m_answer->Code == engine::Status::ResourceExhausted)
    run.NotifyError("STARTUP_NO_ROOM");
  else
    run.NotifyError("ERROR_LOADING_STARTUP_ACM");
}

}  // namespace portal
