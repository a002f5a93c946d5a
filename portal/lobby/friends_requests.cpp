#include "portal/lobby/friends_requests.h"

#include "content/game_utils.h"
#include "core/event_bus.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/lobby/the_lobby_provider.h"
#include "shell/scene_management.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace portal {

using content::HandlerNotification;
using liveops_api::GameType;
using liveops_api::LobbyElement;

namespace {

constexpr float SizeOfUnknown = 5;  // megabytes

bool IsInTableLobby() {
  auto* tables = engine::App::Current().Find<ITableGames>();
  return tables && tables->IsInLobby();
}

}  // namespace

FriendsRequests::Place FriendsRequests::Here() const {
  const auto* tables = Find<ITableGames>();
  return {m_lobby.CurrentGame(), tables ? tables->CurrentGroupId() : std::string(),
          Get<shell::SceneManagement>().OpenModulesCount()};
}

FriendsRequests::FriendsRequests(TheLobbyController& lobby) : m_lobby(lobby) {
  auto& bus = Get<core::UiBus>();
  bus.On<OnCheckGameInstalled>(this, [](const auto& request) { CheckGameInstalled(request); });
  bus.On<OnCheckGameLocked>(this, [](const auto& request) { CheckGameLocked(request); });
  bus.On<OnCheckPendingActionsToJoinGame>(this, [this](const auto& request) { CheckPendingActions(request); });
  bus.On<OnChangeGameRequested>(this, [this](const auto& request) { ChangeGame(request); });
  bus.On<OnEnterTableRequested>(this, [this](const auto& request) { EnterTable(request); });
}

void FriendsRequests::CheckGameInstalled(OnCheckGameInstalled request) {
  const auto game = Get<content::ContentGameConfig>().ConfigureAndGetContentGame(*request.game);
  request.onResponse(GameLauncher::IsGameInstalled(*request.game), game ? game->size : SizeOfUnknown);
}

void FriendsRequests::CheckGameLocked(OnCheckGameLocked request) {
  const auto element = GetLobbyElement(request.gameType, request.internalId);
  const auto badge = element ? element->badge() : liveops_api::LOBBY_ELEMENT_BADGE_NONE;
  request.continueJoiningCallback(badge != liveops_api::LOBBY_ELEMENT_BADGE_LOCKED &&
                                  badge != liveops_api::LOBBY_ELEMENT_BADGE_INVALID &&
                                  badge != liveops_api::LOBBY_ELEMENT_BADGE_COMING_SOON);
}

engine::Routine FriendsRequests::CheckPendingActions(OnCheckPendingActionsToJoinGame request) {
  if (m_lobby.CurrentGame() && !IsInTableLobby()) {
    const auto ask = [this, &request](engine::Reply<bool> reply) {
      Get<core::UiBus>().Send(
          OnGamePendingActionsExit{{this, [reply](bool leaves) { reply.Succeed(leaves); }}, request.comesBack});
    };
    const auto told = co_await engine::Answer<bool>(ask);
    if (told && !told.Data) co_return request.continueJoiningCallback(false);
  }  // a game that says nothing, or has gone meanwhile, has nothing to lose
  request.continueJoiningCallback(true);
}

void FriendsRequests::ChangeGame(OnChangeGameRequested request) {
  const auto& target = request.changeToGame->game();
  Get<telemetry::ElapsedTimeTrackingService>().StartElapsedTime(
      Get<content::GameUtils>().GetGameNameByOpenGame(*request.changeToGame));
  if (const auto& current = m_lobby.CurrentGame(); current && current->game().game_type() == target.game_type() &&
                                                   current->game().internal_id() == target.internal_id()) {
    auto* tables = Find<ITableGames>();
    if (!m_lobby.IsMultiplayerGame() || (tables && tables->CurrentGroupId() == request.groupId))
      return request.OnGameLoadFinished();
  }
  if (target.game_type() == liveops_api::GAME_TYPE_BINGO) Get<GameHandover>().PendingJoinToFriendsRoom = true;
  const auto onProgress = [this, request, before = Here(),
                           isThere = GameLauncher::IsGameInstalled(*request.changeToGame)](
                              const content::AssetsContentManagerHandler& handler) mutable {
    if (handler.Notification == HandlerNotification::Progress) request.OnProgressChanged(float(handler.P));
    if (handler.Notification == HandlerNotification::Error) GameLoaderAndOpener::TellFailed();
    if (handler.Notification != HandlerNotification::Completed) return;
    // Whoever has begun something else while it came goes on with that, and can still follow the friend.
    const Place now = Here();
    if (now.Game != before.Game || now.Table != before.Table || now.Screens > before.Screens) return;
    if (isThere) return Change(request);
    // And whoever has played on is asked once more: it may be another match by now.
    const auto change = [this, request](bool leaves) {
      if (leaves) Change(request);
    };
    Get<core::UiBus>().Send(OnCheckPendingActionsToJoinGame{{this, change}});
  };
  m_loader.PrepareGameToOpen(*request.changeToGame, {this, onProgress});
}

void FriendsRequests::Change(OnChangeGameRequested request) {
  request.OnGameLoadFinished();
  const auto open = [this, game = request.changeToGame] { m_lobby.OpenGame(*game); };
  m_lobby.CurrentGame() ? m_lobby.CloseCurrentGame(open) : open();
}

void FriendsRequests::EnterTable(OnEnterTableRequested request) const {
  auto& bus = Get<core::UiBus>();
  if (request.groupId.empty()) {
    bus.Send(OnTableJoined{.success = false});
    request.CurrentFriendActivityCleaned();
  } else if (IsInTableLobby()) {
    Get<ITableGames>().JoinTableDirectly(request.groupId);
    request.CurrentFriendActivityCleaned();
  } else {
    bus.Send(OnChangeTableRequested{request.groupId});
  }
}

std::optional<LobbyElement> FriendsRequests::GetLobbyElement(GameType type, const std::string& internalId) {
  const auto opensIt = [&](const LobbyElement& element) {
    return element.op().open_game().game().internal_id() == internalId;
  };
  const auto& provider = engine::App::Current().Get<TheLobbyProvider>();
  if (type == liveops_api::GAME_TYPE_SLOTS) {
    for (const auto& machine : provider.GetKlavionShortcuts())
      if (opensIt(machine)) return machine;
    return std::nullopt;
  }
  const auto lobby = provider.GetMainLobby();
  if (!lobby) return std::nullopt;
  if (type == liveops_api::GAME_TYPE_BINGO) {
    for (const auto& element : lobby->elements())
      if (element.op().open_game().game().game_type() == type) return element;
    return std::nullopt;
  }
  const bool isOther = type == liveops_api::GAME_TYPE_BLACKJACK || type == liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM ||
                       type == liveops_api::GAME_TYPE_ROULETTE;
  if (!isOther && type != liveops_api::GAME_TYPE_VIDEO_BINGO) return std::nullopt;
  const auto family = isOther ? liveops_api::GAME_TYPE_OTHERS : type;
  for (const auto& element : lobby->elements()) {
    const auto& custom = element.op().show_lobby().custom_lobby();
    if (!element.op().show_lobby().has_custom_lobby() || custom.game_type() != family) continue;
    for (const auto& one : custom.set())
      if (one.op().has_open_game() && opensIt(one)) return one;
  }
  return std::nullopt;
}

}  // namespace portal
