#include "portal/hud/rewarded_video_opener_component.h"

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "liveops/live_ops_service.h"
#include "portal/events.h"
#include "portal/hud/not_open_yet.h"
#include "portal/lobby/lobby_events.h"
#include "portal/rewards/videos/rewarded_video_controller.h"
#include "shell/scene_management.h"

namespace portal {
namespace {

constexpr int MostCounted = 10;
constexpr const char* Videos = core::SceneUtils::RewardedVideoScene;

}  // namespace

void RewardedVideoOpenerComponent::Awake() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnVideoWatched>(this, [this](const OnVideoWatched& event) { SetAvailableAds(event.PendingAds); });
  bus.On<OnLobbyInitialized>(this, [this](const OnLobbyInitialized&) { AskPendingAds(); });
  AskPendingAds();
}

void RewardedVideoOpenerComponent::AskPendingAds() {
  Set(m_isOffered, Get<liveops::LiveOpsService>().GetVideoAdPopup() != nullptr);
  SetAvailableAds(RewardedVideoController::GetPendingAds());
}

void RewardedVideoOpenerComponent::SetAvailableAds(int count) {
  const auto shown = std::min(count, MostCounted);
  Set(m_availableAds,
      count < 1 ? QString() : (count > MostCounted ? QStringLiteral("+%1") : QStringLiteral("%1")).arg(shown));
}

void RewardedVideoOpenerComponent::ShowVideoAds() {
  auto* shop = m_loadsFromShop ? engine::Scenes::FindIn<shell::ModuleController>(InScene()) : nullptr;
  if (!shop) return OpenScene(Videos);
  // The shop is gone by then, and this with it.
  auto& screens = Get<shell::SceneManagement>();
  shop->OnModuleClosed(&screens, [&screens, name = InScene()->Name()] {
    screens.OpenSceneWhenAllPopupsClosed(name, Videos);
    OpenScene(Videos);
  });
  shop->Unload();
}

}  // namespace portal
