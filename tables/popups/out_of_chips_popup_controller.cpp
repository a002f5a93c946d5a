#include "tables/popups/out_of_chips_popup_controller.h"

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "portal/chips/purse.h"
#include "portal/hud/free_chips_button_component.h"
#include "portal/hud/not_open_yet.h"
#include "portal/rewards/videos/rewarded_video_controller.h"
#include "shell/scene_management.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {
namespace {

using telemetry::ActionTriggersTracker;
using telemetry::TriggerType;

constexpr const char *OPEN_OUT_OF_CHIPS_ACTION_TRIGGER = "feature.payments.out_of_chips_popup.open",
                     *CLOSE_OUT_OF_CHIPS_ACTION_TRIGGER = "feature.payments.out_of_chips_popup.close";

}  // namespace

bool AreFreeChipsReady() {
  const auto* free = engine::App::Current().Get<engine::Scenes>().FindComponent<portal::FreeChipsButtonComponent>();
  return free && free->IsReady();
}

void OutOfChipsPopupController::Awake() {
  m_hasFreeChips = AreFreeChipsReady();
  m_hasVideos = portal::RewardedVideoController::GetPendingAds() > 0;
  On("BTN_Close", [this] {
    if (IsClosing()) return;
    Get<ActionTriggersTracker>().TrackTriggerWithManualSource(CLOSE_OUT_OF_CHIPS_ACTION_TRIGGER, "BTN_Close",
                                                              TriggerType::User);
    Get<core::UiBus>().Send(OnOutOfChipsPopupClosed{});
    Unload();
  });
  On("BTN_OutOfChips", [this] {
    if (IsClosing()) return;
    Get<core::UiBus>().Send(OnOutOfChipsPopupClosedByOpeningShop{});
    Get<ActionTriggersTracker>().TrackTriggerWithManualSource(CLOSE_OUT_OF_CHIPS_ACTION_TRIGGER, "BTN_OutOfChips",
                                                              TriggerType::User);
    OnModuleClosed(&Get<shell::SceneManagement>(), [] { portal::OpenScene(core::SceneUtils::PaymentsScene); });
    Unload();
  });
}

void OutOfChipsPopupController::Start() {
  Get<portal::Purse>().Read();  // chips may have moved on another device
  Get<ActionTriggersTracker>().TrackTriggerWithAutoSource(OPEN_OUT_OF_CHIPS_ACTION_TRIGGER, TriggerType::Automatic);
}

}  // namespace tables
