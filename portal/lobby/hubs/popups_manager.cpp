#include "portal/lobby/hubs/popups_manager.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using shell::RateUpDecissionPoints;
using namespace shell::PopupEvents;

namespace {

constexpr const char* RATE_APP_ACTION_NAME = "feature.rate_app.open";

const char* NameOf(RateUpDecissionPoints point) {
  switch (point) {
    case RateUpDecissionPoints::AfterPayment:
      return "AfterPayment";
    case RateUpDecissionPoints::On_Bingo_PrizeWon_Bingo:
      return "On_Bingo_PrizeWon_Bingo";
    case RateUpDecissionPoints::On_Game_Player_Win:
      return "On_Game_Player_Win";
    case RateUpDecissionPoints::Undefined:
      break;
  }
  return "Undefined";
}

}  // namespace

PopupsManager::PopupsManager() {
  Get<core::UiBus>().On<OnShowRateAppPopup>(this, [this](const auto& asked) { ShowRateAppPopup(asked); });
}

void PopupsManager::ShowRateAppPopup(OnShowRateAppPopup request) {
  bool isEligible = true;
  if (request.decissionPoint == RateUpDecissionPoints::On_Game_Player_Win) {
    auto& preferences = Get<core::PlayerPrefService>();
    isEligible = preferences.GetInt(core::PlayerPrefUtils::PlayerWinKey) == 1;
    preferences.SetInt(core::PlayerPrefUtils::PlayerWinKey, 0);
    preferences.Save();
  }
  const char* name = NameOf(request.decissionPoint);
  auto* rating = Find<IRateApp>();
  if (!rating || !rating->IsAvailable(name, request.ratedUp)) return request.isAvaliableCallback(false);
  if (!isEligible) return;
  request.isAvaliableCallback(true);
  Get<core::INavigationService>().LoadScene(core::SceneUtils::RateAppScene);
  Get<telemetry::ActionTriggersTracker>().TrackTrigger(RATE_APP_ACTION_NAME, name, telemetry::TriggerType::Automatic);
}

}  // namespace portal
