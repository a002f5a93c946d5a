#include "portal/lobby/main_lobby_step.h"

#include <array>
#include <optional>

#include "core/navigation.h"
#include "engine/scenes.h"
#include "portal/hud/hud_controller.h"
#include "portal/lobby/the_lobby_director.h"

namespace portal {
namespace {

// The lobby last: whoever opens it finds it as the scene of this moment.
constexpr std::array Scenes = {core::SceneUtils::HUDScene, core::SceneUtils::BottomBarScene,
                               core::SceneUtils::LobbyScene};

}  // namespace

void MainLobbyInitializator_StartupElement::Awake() {
  for (const char* scene : Scenes) Get<engine::Scenes>().Prepare(scene);
}

engine::Routine MainLobbyInitializator_StartupElement::Open(core::StartupRun run) {
  auto& navigation = Get<core::INavigationService>();
  std::optional<engine::SceneOperation> last;
  for (const char* scene : Scenes)
    if (Get<engine::Scenes>().Knows(scene) && !navigation.SceneExists(scene)) last = navigation.LoadScene(scene);
  if (last) co_await *last;
  if (auto* bar = Get<engine::Scenes>().FindComponent<HUDController>()) bar->Initialize();
  auto* director = TheLobbyDirector::Instance();
  if (!director) co_return run.NotifyError();
  director->Initialize();
  run.NotifyCompleted();
}

}  // namespace portal
