#include "core/event_bus.h"
#include "portal/lobby/shortcut_component.h"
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

// Into a lobby without popups.
void Enter(stage::Stage& stage) {
  stage::SignIn(stage);
  portal::Start();
  stage.Scenes().Load("LobbyScene");
  stage.RunUntil([] { return TheLobbyDirector::Instance() != nullptr; });
  TheLobbyDirector::Instance()->PauseShowLiveOpsPopups();
  TheLobbyDirector::Instance()->Initialize();
  stage.Run(2_s);
}

// A tile by the end of its picture's address.
std::string Tile(stage::Stage& stage, const std::string& picture) {
  for (auto* tile : engine::Scenes::AllIn<portal::ShortcutComponent>(stage.Scenes().Named("LobbyScene")))
    if (const auto name = tile->Data().Name.toStdString(); name.ends_with(picture)) return name;
  return {};
}

}  // namespace

STORY(Lobby, OpensOnTwoLargeTiles) {
  Enter(stage);
  stage.Shot("lobby");
  stage.Click(Tile(stage, "CategoryBig_Others_{LANG}.png"));
  stage.Run(2.1_s);
  stage.Shot("others");
  stage.Click(Tile(stage, "Rummy.png"));
  stage.Run(1_s);
  stage.Shot("invitation");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(1_s);
  stage.Shot("others German");
}
