#include "tables/lobby/manage_scenes.h"

#include "content/content_game_config.h"
#include "core/navigation.h"
#include "engine/ask.h"
#include "login/remembered_account.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/lobby/the_lobby_provider.h"
#include "shell/popup/popup_events.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/lobbies_controller.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/group_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {

using core::SceneUtils;
using engine::Nothing;
using engine::Reply;

namespace {

const engine::Provides<core::ITableLobby, ManageScenes> providesLobby;
const engine::Provides<portal::ITableGames, TableGames> providesGames;

}  // namespace

ManageScenes::ManageScenes() {
  Get<core::UiBus>().On<portal::OnGameClosed>(this, [this](const portal::OnGameClosed& closed) {
    // A lobby that came in the place of a table is not the scene that the portal unloads.
    auto& navigation = Get<core::INavigationService>();
    const bool isPortals = !closed.ContentGame || closed.ContentGame->scene_name == SceneUtils::LobbiesScene;
    if (!isPortals && navigation.SceneExists(SceneUtils::LobbiesScene))
      navigation.UnloadScene(SceneUtils::LobbiesScene);
    OnGameClosed();
  });
  Get<core::UiBus>().On<core::OnSessionFinished>(this, [this](const auto&) { OnSessionFinished(); });
}

void ManageScenes::JoinGameUnloadLobbies(Reply<Nothing> reply) {
  const auto* game = Get<SharedData>().Game();
  if (!game) return reply.Fail(engine::Status::NotFound, "There is no such game");
  m_entering = Enter(game->Scene, std::move(reply));
}

engine::Routine ManageScenes::Enter(std::string scene, Reply<Nothing> reply) {
  auto& navigation = Get<core::INavigationService>();
  m_isInGame = true;
  m_scene = scene;
  // A game that was opened without its lobby stands there and has looked for a table by itself.
  const auto& scenes = Get<engine::Scenes>();
  const bool isOpen = scenes.IsLoaded(scene) && !scenes.IsLoaded(SceneUtils::LobbiesScene);
  if (!isOpen && !co_await navigation.LoadScene(scene)) {
    m_isInGame = false;
    LeaveTable();
    reply.Fail(engine::Status::NotFound, "The table's screen does not open");
    co_return;
  }
  auto& bus = Get<core::UiBus>();
  bus.Send(portal::OnTableJoined{.success = true});
  bus.Send(portal::OnHideHUD{.hide = true});
  reply.Succeed({});
  navigation.UnloadScene(ChooseTableScene);
  navigation.UnloadScene(SceneUtils::LobbiesScene);
}

void ManageScenes::UnloadGameJoinLobbies(Reply<Nothing> onLobby) {
  auto* home = portal::TheLobbyController::Instance();
  if (HasLobby() && !Get<SharedData>().KeepsSeat) Get<Entrance>().LeaveForGood(Get<GroupService>().currentGroupId);
  // Nobody begins another match at a game that was closed meanwhile.
  if (!HasLobby() || (home && Get<portal::TheLobbyProvider>().IsClosed(Get<portal::GameHandover>().OpenedGameData))) {
    if (home) home->CloseCurrentGame();  // which comes to OnGameClosed
    return HasLobby() ? onLobby.Fail(engine::Status::FailedPrecondition, "The game is closed") : onLobby.Succeed({});
  }
  const auto* game = Get<SharedData>().Game();
  Return(m_scene.empty() && game ? game->Scene : m_scene, std::move(onLobby));
}

engine::Routine ManageScenes::Return(std::string scene, Reply<Nothing> onLobby) {
  auto& navigation = Get<core::INavigationService>();
  auto& scenes = Get<engine::Scenes>();
  m_isInGame = false;
  Get<SharedData>().WasLost |= Get<SharedData>().KeepsSeat;  // two ways may lead here at once: the first takes it
  LeaveTable();  // a match may begin there while the lobby opens
  if (!scenes.IsLoaded(SceneUtils::LobbiesScene)) co_await navigation.LoadScene(SceneUtils::LobbiesScene);
  onLobby.Succeed({});
  Get<core::UiBus>().Send(
      shell::PopupEvents::OnShowRateAppPopup{.decissionPoint = shell::RateUpDecissionPoints::On_Game_Player_Win});
  navigation.UnloadScene(scene);
}

// Who had no choice keeps the seat: the lobby offers it as soon as the portal answers.
void ManageScenes::LeaveTable() {
  auto& tables = Get<GroupService>();
  const std::string table = tables.currentGroupId;
  const auto& record = tables.currentGroup;
  tables.StopStreams();
  if (std::exchange(Get<SharedData>().KeepsSeat, false) || tables.IsGroupTerminated || table.empty()) {
    if (tables.IsGroupTerminated) Get<portal::TrueBalance>().CheckAnywhere();
    tables.Forget();
    Get<core::F7nBus>().Send(
        portal::OnPresenceGameClosed{Get<portal::GameHandover>().OpenedGameData, "GROUP_TERMINATED"});
    return;
  }
  GiveUpSeat(table, record.id() == table && record.concludable() && Entrance::HasSeatAt(record));
}

// What comes late is about the table that was left, not about the one where the player may sit by then. With what they
// own then the lobby asks anew what it can offer them.
engine::Routine ManageScenes::GiveUpSeat(std::string table, bool isWon) {
  const auto game = Get<portal::GameHandover>().OpenedGameData;
  co_await engine::Ask(&Entrance::GetUp, table, isWon);
  auto& tables = Get<GroupService>();
  if (tables.currentGroupId == table) tables.Forget();
  Get<core::F7nBus>().Send(portal::OnPresenceGameClosed{game, table});
  Get<portal::TrueBalance>().CheckAnywhere();
}

// The portal unloads the lobby by itself, but knows nothing of the table.
void ManageScenes::OnGameClosed() {
  m_entering.Stop();
  Get<Entrance>().Cancel();
  Get<SharedData>().ReturnNowhere();
  auto& navigation = Get<core::INavigationService>();
  navigation.UnloadScene(ChooseTableScene);
  if (!std::exchange(m_isInGame, false)) {
    if (Get<SharedData>().Game()) TellExited(Get<SharedData>().GameID());
    return;
  }
  Get<SharedData>().Visit.reset();
  if (!HasLobby()) return KeepTable();
  if (!Get<SharedData>().KeepsSeat) Get<Entrance>().LeaveForGood(Get<GroupService>().currentGroupId);
  navigation.UnloadScene(m_scene);
  LeaveTable();
  TellExited(Get<SharedData>().GameID());
}

// Once everybody has heard that the game is closed: the portal's bar hides at the one and comes back at the other.
engine::Routine ManageScenes::TellExited(std::string game) {
  co_await engine::EndOfFrame();
  Get<core::UiBus>().Send(portal::OnGameExited{game});
}

bool ManageScenes::HasLobby() const {
  const auto* game = Get<SharedData>().Game();
  return !game || game->HasLobby;
}

// Cards may lie there. Who comes back finds them, by what Entrance remembers.
void ManageScenes::KeepTable() {
  auto& tables = Get<GroupService>();
  Get<core::F7nBus>().Send(
      portal::OnPresenceGameClosed{Get<portal::GameHandover>().OpenedGameData, tables.currentGroupId});
  tables.StopStreams();
  tables.Forget();
}

// The app takes all screens away. Whoever has signed out leaves neither seat nor room to the next one. Everybody else
// comes back at once, also a guest with a name by now, and is offered the seat.
void ManageScenes::OnSessionFinished() {
  m_entering.Stop();
  Get<Entrance>().Cancel();
  Get<SharedData>().ReturnNowhere();
  if (!std::exchange(m_isInGame, false)) return;
  Get<SharedData>().Visit.reset();
  if (!HasLobby() || Get<login::RememberedAccount>().IsLogged()) return KeepTable();
  Get<SharedData>().KeepsSeat = false;
  Get<Entrance>().Forget();
  LeaveTable();
}

void ManageScenes::HomeButtonPressed() {
  auto& navigation = Get<core::INavigationService>();
  if (navigation.SceneExists(ChooseTableScene)) {
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(
        "game." + Get<SharedData>().GameID() + ".room.close", "Home button", telemetry::TriggerType::User);
    navigation.UnloadScene(ChooseTableScene);
    Get<Entrance>().Cancel();
    return Get<GroupService>().StopStreams();
  }
  if (auto* lobby = portal::TheLobbyController::Instance()) lobby->CloseCurrentGame();
}

bool ManageScenes::IsGameLoaded(const std::string& gameId) const {
  const auto* game = GameRecord::Find(gameId);
  return game && Get<engine::Scenes>().IsLoaded(game->Scene);
}

void ManageScenes::UnloadGameJoinLobbies(const std::string&, Reply<Nothing> onLobby) {
  UnloadGameJoinLobbies(std::move(onLobby));
}

bool TableGames::IsInLobby() const { return Get<engine::Scenes>().IsLoaded(SceneUtils::LobbiesScene); }
const std::string& TableGames::CurrentGroupId() const { return Get<GroupService>().currentGroupId; }
void TableGames::JoinTableDirectly(const std::string& groupId) {
  if (auto* lobby = Get<engine::Scenes>().FindComponent<LobbiesController>()) lobby->JoinTableDirectly(groupId);
}

}  // namespace tables
