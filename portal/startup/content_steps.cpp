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

void AssetsContentManager_StartupElement::Initialize(StartupRun run) {
  auto& manager = Get<content::AssetsContentManager>();
  manager.Initialize(ProductId);
  Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_login_dependencies,
                                               {{"success", "true"}});
  manager.LoadDependencies({this, [this, run](const Ended& ended) {
                              qInfo("[AssetsContent_StartupElement]: On dependencies loaded: %s",
                                    ended ? "True" : "False");
                              auto& preferences = Get<core::PlayerPrefService>();
                              if (ended) preferences.SetInt(PlayerPrefUtils::ACMUpdatedKey, 1);
                              if (preferences.GetInt(PlayerPrefUtils::ACMUpdatedKey) == 1)
                                run.NotifyCompleted();
                              else
                                run.NotifyError("ERROR_LOADING_STARTUP_ACM");
                            }});
}

}  // namespace portal
