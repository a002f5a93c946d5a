#include "slots/wins/rating.h"

#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "shell/popup/popup_events.h"

namespace slots {

void AskForRating(engine::Owner* owner, std::function<void()> stop) {
  auto& app = engine::App::Current();
  app.Get<core::PlayerPrefService>().SetInt("PLAYER_WIN", 1);
  app.Get<core::UiBus>().Send(
      shell::PopupEvents::OnShowRateAppPopup{.decissionPoint = shell::RateUpDecissionPoints::On_Game_Player_Win,
                                             .isAvaliableCallback = {owner, [stop](bool isAvailable) {
                                                                       if (isAvailable) stop();
                                                                     }}});
}

}  // namespace slots
