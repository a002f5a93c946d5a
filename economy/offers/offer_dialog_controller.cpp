#include "economy/offers/offer_dialog_controller.h"

#include "engine/scenes.h"
#include "portal/hud/offer_button_component.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace economy {
namespace {

constexpr const char *PROMO_TUTORIAL_OPEN = "promo.double_chips.tutorial.open",
                     *PROMO_TUTORIAL_CLOSE = "promo.double_chips.tutorial.close";

}  // namespace

void OfferDialogController::Awake() {
  On("BTN_CloseDialog", [this] { Unload(); });
  On("BTN_CloseVeil", [this] { Unload(); });
  const auto* button = Get<engine::Scenes>().FindComponent<portal::OfferButtonComponent>();
  const auto from = button ? button->SpawnPoint() : std::nullopt;
  m_hasSpawnPoint = from.has_value();
  m_spawnPoint = from.value_or(QPointF());
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(PROMO_TUTORIAL_OPEN,
                                                                     telemetry::TriggerType::Automatic);
}

void OfferDialogController::Destroyed() {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(PROMO_TUTORIAL_CLOSE,
                                                                     telemetry::TriggerType::User);
}

}  // namespace economy
