#include "core/event_bus.h"
#include "portal/lobby/start.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/lobby/the_lobby_director.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "stage/stage.h"

using namespace stage::literals;
using portal::TheLobbyController;
using portal::TheLobbyDirector;

namespace {

void Enter(stage::Stage& stage) {
  stage::SignIn(stage);
  portal::Start();
  stage.Scenes().Load("LobbyScene");
  stage.RunUntil([] { return TheLobbyDirector::Instance() != nullptr; });
  TheLobbyDirector::Instance()->Initialize();
  stage.Run(2_s);
}

}  // namespace

STORY(Lobby, OpensOnTwoLargeTiles) {
  Enter(stage);
  stage.Shot("lobby");
}
