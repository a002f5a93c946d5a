#include "portal/lobby/the_lobby_controller.h"

#include "content/game_utils.h"
#include "core/event_bus.h"
#include "core/game_manager.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/system.h"
#include "liveops/content.h"
#include "login/klavion/klavion_service.h"
#include "login/new_accounts.h"
#include "login/providers/provider_identity.h"
#include "login/remembered_account.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_provider.h"
#include "portal/tiles/downloads_tracker.h"
#include "quillongames/events/core/user/events.pb.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/text_table.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace portal {

using liveops_api::CustomLobby;
using liveops_api::GameType;
using liveops_api::Operation;
using shell::operator""_text;
using telemetry::TriggerType;

namespace {

constexpr const char* APP_LOGOUT_ACTION_NAME = "app.logout";
constexpr double SecondsBeforeRelaunch = 1;  // for whoever holds anything of the player's to let go of it

}  // namespace

TheLobbyController* TheLobbyController::Instance() {
  return engine::App::Current().Get<engine::Scenes>().FindComponent<TheLobbyController>();
}

// Nor is the player on the way from one game to another.
bool TheLobbyController::IsAtHome() {
  const auto* lobby = Instance();
  return !lobby || (!lobby->CurrentGame() && !lobby->IsLoading() && !lobby->m_launcher->IsClosing());
}

void TheLobbyController::Awake() {
  m_launcher = engine::Scenes::FindIn<GameLauncher>(InScene());
  m_view = engine::Scenes::FindIn<TheLobbyView>(InScene());
  m_launcher->OnReturned.Add(this, [this] { ++m_lobby; });
  m_friends.emplace(*this);
  Get<shell::SoundService>().Play(shell::ClipType::WELCOME_VOICE, true);

  auto& bus = Get<core::UiBus>();
  bus.On<OnHomeClicked>(this, [this](const auto&) { GoBack(); });
  bus.On<OnSessionFinished>(this, [this](const auto&) { ResetLobby(); });
  bus.On<OnMachineUnlocked>(this, [this](const auto& unlocked) {
    const bool isShown = m_currentLobby && m_currentLobby->game_type() == unlocked.type;
    if (isShown && !m_view->IsInTransition) UnlockMachine(unlocked.id);
  });
}

void TheLobbyController::ShowMainLobby() {
  m_state = LobbyState::MAIN;
  m_currentLobby = nullptr;
  m_launcher->FadeInContent([this] { m_view->IsInTransition = false; });
  m_view->IsInTransition = true;
  m_view->InstantiateMainShortcuts();
}

void TheLobbyController::ResetLobby(std::function<void()> onComplete) {
  m_view->ResetLobby(std::move(onComplete));
  Get<DownloadsTracker>().ResetTracker();
}

void TheLobbyController::GoBack() {
  if (m_launcher->IsClosing()) return;
  const auto& game = CurrentGame();
  if (!m_canWork && (game || m_state == LobbyState::MAIN)) return;
  if (game) {
    const auto type = game->game().game_type();
    const bool isFamily = type == liveops_api::GAME_TYPE_SLOTS || type == liveops_api::GAME_TYPE_VIDEO_BINGO;
    if (!m_currentLobby && isFamily) ResetLobby([this] { ShowMainLobby(); });
    return;
  }
  if (m_state == LobbyState::MAIN) return AskToQuit();
  if (m_view->IsInTransition) return;
  ++m_lobby;
  Get<core::UiBus>().Send(OnCustomLobbyClosedEvent{m_currentLobby});
  m_view->IsInTransition = true;
  ResetLobby([this] { ShowMainLobby(); });
}

void TheLobbyController::AskToQuit() {
  const auto quit = [this] {
    Get<core::PlayerPrefService>().Save();
    Get<engine::System>().Quit(0);
  };
  shell::Ask({.title = "POPUP_CLOSE_APP_TITTLE",
              .description = "POPUP_CLOSE_APP_DESCRIPTION",
              .decline = "POPUP_CLOSE_APP_STAY",
              .success = "POPUP_CLOSE_APP_LEAVE",
              .prefersDecline = true,
              .SuccessAction = {this, quit}});
}

void TheLobbyController::OnOperationCallback(std::shared_ptr<const Operation> operation) {
  if (!m_canWork) return;
  Debounce();
  if (!operation) return;
  if (!operation->show_lobby().has_custom_lobby()) {
    const auto& game = operation->open_game().game();
    if (ListsMachines(game) && OpensFirstGame(game.game_type())) return;
    return Get<OperationsConsumer>().ConsumeOperation(operation);
  }
  if (m_view->IsInTransition || IsLoading()) return;
  ++m_lobby;
  const auto lobby = liveops::PartOf(operation, operation->show_lobby().custom_lobby());
  if (OpensFirstGame(lobby->game_type())) return;
  m_state = LobbyState::CUSTOM;
  m_view->IsInTransition = true;
  ShowCustomLobby(lobby, false);
}

engine::Routine TheLobbyController::Debounce() {
  m_canWork = false;
  co_await engine::Seconds(SecondsBetweenTaps);
  m_canWork = true;
}

// Who comes to the slots or to the video bingos for the first time plays at once.
bool TheLobbyController::OpensFirstGame(GameType family) {
  const bool isSlots = family == liveops_api::GAME_TYPE_SLOTS;
  if (!isSlots && family != liveops_api::GAME_TYPE_VIDEO_BINGO) return false;
  auto& preferences = Get<core::PlayerPrefService>();
  const char* key = isSlots ? "SlotsOpened" : "VideoBingoOpened";
  if (preferences.GetInt(key) != 0) return false;
  preferences.SetInt(key, 1);
  const auto first = OperationToOpen(family, isSlots ? VS_FIRST_OPEN_INTERNAL_ID : VB_FIRST_OPEN_INTERNAL_ID);
  if (!GameLauncher::CanOpen(first->open_game())) return false;
  Get<OperationsConsumer>().ConsumeOperation(first);
  return true;
}

void TheLobbyController::OpenGameType(GameType type, const std::string& internalId) {
  Get<OperationsConsumer>().ConsumeOperation(OperationToOpen(type, internalId));
}

engine::Routine TheLobbyController::GoToCustomLobby(std::shared_ptr<const Operation> operation) {
  co_await engine::Until([this] { return !m_view->IsInTransition && !IsLoading(); });
  OnOperationCallback(operation);
}

void TheLobbyController::ShowCustomLobby(std::shared_ptr<const CustomLobby> lobby, bool hidden) {
  m_currentLobby = lobby;
  ResetLobby([this, lobby] {
    const auto& provider = Get<TheLobbyProvider>();
    CustomLobby shown = *lobby;
    if (shown.game_type() == liveops_api::GAME_TYPE_SLOTS) {
      shown.clear_set();
      for (auto& machine : provider.GetKlavionShortcuts()) *shown.add_set() = std::move(machine);
      FixKalambaSlots(shown);
    }
    provider.ApplyRemoteDisabledGames(shown);
    m_view->ShowCustomLobby(shown);
  });
  if (!hidden) Get<core::UiBus>().Send(OnCustomLobbyOpenedEvent{lobby});
}

// Every machine of the platform opens with what the app knows of the first one.
void TheLobbyController::FixKalambaSlots(const CustomLobby& lobby) {
  auto& config = engine::App::Current().Get<content::ContentGameConfig>();
  for (const auto& element : lobby.set()) {
    if (!element.op().has_open_game() || config.ConfigureAndGetContentGame(element.op().open_game())) continue;
    if (config.games.empty()) return;
    const auto& id = element.op().open_game().game().internal_id();
    qInfo("Adding new Kalamaba machine to games list. ID: %s", id.c_str());
    const auto isSlot = [](const auto& game) { return game->gameType == liveops_api::GAME_TYPE_SLOTS; };
    const auto first = std::find_if(config.games.begin(), config.games.end(), isSlot);
    const auto& model = first == config.games.end() ? *config.games.front() : **first;
    auto machine = std::make_shared<content::ContentGame>();
    machine->content = content::AssetsContentGame::Slots;
    machine->gameType = liveops_api::GAME_TYPE_SLOTS;
    machine->internalId = id;
    machine->openGame = std::make_shared<liveops_api::OpenGame>(element.op().open_game());
    machine->icon = model.icon;
    machine->lobbyDependency = model.lobbyDependency;
    machine->scene_name = model.scene_name;
    config.games.push_back(std::move(machine));
  }
}

void TheLobbyController::UnlockMachine(const std::string& id) {
  auto& answer = Get<login::KlavionService>().LobbyResponse;
  const auto number = NumberIn(id);
  if (!answer || !number) return;
  const auto machine = std::find_if(answer->Games.begin(), answer->Games.end(),
                                    [&](const auto& game) { return game.GameId == *number; });
  if (machine == answer->Games.end()) return;
  machine->IsOpen = true;
  Get<telemetry::SlotsActionTriggerer>().UnLockMachine(*number);
  ShowCustomLobby(m_currentLobby, true);
}

void TheLobbyController::AskToLogout() {
  const auto logout = [] {
    if (auto* lobby = Instance()) lobby->Logout(false);
  };
  auto& session = engine::App::Current().Get<net::SessionService>();  // outlives the game below
  shell::Ask({.title = "QUIT_POPUP_TITLE"_text,
              .description = session.IsGuest() ? "QUIT_POPUP_GUEST"_text : "QUIT_POPUP_DESC"_text,
              .decline = "LOGOUT_STAY"_text,
              .success = "LOGOUT"_text,
              .prefersDecline = true,
              .SuccessAction = {&session, logout}});
}

void TheLobbyController::Logout(bool isAutoLogout) {
  if (isAutoLogout) return SignOut(true);
  Get<core::UiBus>().Send(OnCheckPendingActionsToJoinGame{{this, [this](bool leaves) {
                                                             if (leaves) SignOut(false);
                                                           }}});
}

void TheLobbyController::SignOut(bool isAutoLogout) {
  auto& remembered = Get<login::RememberedAccount>();
  Get<login::NewAccounts>().Forget(remembered.Read());
  remembered.Forget();
  Get<login::ProviderIdentity>().SignOut();
  Get<telemetry::TrackingService>().TrackEvent(quillongames::events::user::LogoutEvent());
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      APP_LOGOUT_ACTION_NAME, isAutoLogout ? TriggerType::Automatic : TriggerType::User);
  Get<core::UiBus>().Send(OnSessionFinished());
  Relaunch();
}

engine::Routine TheLobbyController::Relaunch() {
  co_await engine::RealSeconds(SecondsBeforeRelaunch);
  Get<core::GameManager>().ReLaunchApp();
}

void TheLobbyController::SetDownloadTrackerOpenedNewWindow(bool isOpened) {
  engine::App::Current().Get<DownloadsTracker>().OpenedNewWindow = isOpened;
}

void TheLobbyController::ShowNetworkErrorPopup() {
  shell::Ask({.title = "LOADER_CONNECTION_PROBLEMS_TITLE",
              .description = "LOADER_CONNECTION_PROBLEMS_DESCRIPTION",
              .success = "ACCEPT"});
}

void TheLobbyController::ShowVeil(bool show) {
  Set(m_isVeiled, show);
  m_view->EnableLobbyScroll(!show);
}

}  // namespace portal
