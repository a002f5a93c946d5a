#include "portal/lobby/main_lobby_step.h"

#include "core/navigation.h"
#include "portal/lobby/the_lobby_director.h"
#include "portal/tiles/downloads_tracker.h"
#include "shell/neighbours.h"

namespace portal {

engine::Routine MainLobbyInitializator_StartupElement::Open(core::StartupRun run) {
  auto* director = TheLobbyDirector::Instance();
  if (!director) {
    co_await Get<core::INavigationService>().LoadScene(core::SceneUtils::LobbyScene);
    director = TheLobbyDirector::Instance();
  }
  if (!director) co_return run.NotifyError();
  director->Initialize();
  run.NotifyCompleted();
}

namespace {

// What the shared screens know of the lobby.
class Lobby : public shell::ILobby {
 public:
  void PauseShowLiveOpsPopups() override {
    if (auto* director = TheLobbyDirector::Instance()) director->PauseShowLiveOpsPopups();
  }
  void PopUpReset() override { Get<DownloadsTracker>().PopUpReset(); }
};
const engine::Provides<shell::ILobby, Lobby> provides;

}  // namespace

}  // namespace portal
