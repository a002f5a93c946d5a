#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "portal/events.h"
#include "portal/hud/hud_controller.h"
#include "portal/hud/hud_view.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"
#include "profile/user_session_data.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "stage/stage.h"

using namespace stage::literals;
using core::SceneUtils;

namespace {

// The top bar of a player who has just signed in.
struct TopBar : stage::Story {
  void Open() {
    stage::SignIn(stage);
    const auto opening = stage.Scenes().Load(SceneUtils::HUDScene);
    stage.RunUntil([&] { return opening.IsDone(); });
    stage.Scenes().FindComponent<portal::HUDController>()->Initialize();
    Send(portal::OnLobbyInitialized{});
    stage.Run(1_s);
  }
  template <class Event>
  void Send(const Event& event) {
    stage.Get<core::UiBus>().Send(event);
  }
};

}  // namespace

TEST_F(TopBar, Looks) {
  Open();
  stage.Shot("guest");
  Send(portal::OnGameReady{"SLOTS_MACHINE"});
  Send(portal::OnExperienceUpdated{24, 0.6f});
  Send(portal::OnJackpotUpdated{{{"GRAND", 1'250'000}, {"MINI", 2'000}}});
  stage.Run(1_s);
  stage.Shot("slots");
  Send(portal::OnGameReady{"belote"});
  stage.Run(1_s);
  stage.Shot("table lobby");
  Send(portal::OnHUDProfileVisibility{true});
  Send(portal::OnHideHUD{true});
  stage.Run(1_s);
  stage.Shot("handle with profile");
  Send(portal::OnHUDProfileVisibility{false});
  stage.Run(1_s);
  stage.Shot("handle");
  stage.Click("BTN_SHOW_HUD");
  stage.Run(1_s);
  stage.Shot("drawn out");
}
