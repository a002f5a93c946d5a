#include "core/game_manager.h"

#include <array>

#include "core/clock_service.h"
#include "core/configuration/remote_config_service.h"
#include "core/navigation.h"
#include "core/storage/cache_file_service.h"
#include "core/storage/player_pref_service.h"

namespace core {
namespace {

// Where the app may stand in a game when it starts.
constexpr std::array GameScenes = {SceneUtils::LobbiesScene,    SceneUtils::BingoMobile, SceneUtils::SlotsMobile,
                                   SceneUtils::VideoBingoScene, SceneUtils::BlackJack,   SceneUtils::JokerPokerLayout,
                                   SceneUtils::BazaarScene};

}  // namespace

std::string_view NameOf(GameState state) {
  static constexpr std::array<std::string_view, 7> Names = {"Init",   "Loading",     "MainLobby", "OtherGameLobby",
                                                            "Bazaar", "EditProfile", "Game"};
  return Names.at(size_t(state));
}

GameManager::GameManager() {
  BuildFsm();
  RegisterServices();
  InitStateMachine();
  Get<ClockService>().UpdateEvent.Add(this, [this](double seconds) { m_fsm.Update(seconds); });
  m_fsm.OnFSMStateChanged.Add(this, [](core::GameState from, core::GameState to) {
    qInfo("TTT oldState:%s, newState:%s", NameOf(from).data(), NameOf(to).data());
  });
}

void GameManager::RegisterServices() {
  // In this order: each may need those before it, and goes before they do.
  Get<ClockService>();
  Get<INavigationService>();
  Get<RemoteConfigService>();
  Get<PlayerPrefService>();
  Get<CacheFileService>();
}

void GameManager::BuildFsm() {
  using enum core::GameState;
  using Moves = std::vector<FsmController<core::GameState>::Transition>;
  m_fsm.AddState({Init, {{Loading, [] { return true; }}}});
  // The rest is moved by scenes.
  m_fsm.AddState({Loading, Moves{{MainLobby}}});
  m_fsm.AddState({MainLobby, Moves{{OtherGameLobby}, {Bazaar}, {EditProfile}, {Game}}});
  m_fsm.AddState({OtherGameLobby, Moves{{MainLobby}, {Bazaar}, {EditProfile}, {Game}}});
  m_fsm.AddState({EditProfile, Moves{{MainLobby}, {Bazaar}, {OtherGameLobby}, {Game}}});
  m_fsm.AddState({Bazaar, Moves{{MainLobby}, {OtherGameLobby}, {EditProfile}, {Game}}});
  m_fsm.AddState({Game, Moves{{MainLobby}, {OtherGameLobby}, {EditProfile}, {Bazaar}}});
}

void GameManager::InitStateMachine() {
  const auto& scene = Get<INavigationService>().CurrentScene().SceneName;
  const bool isGame = std::find(GameScenes.begin(), GameScenes.end(), scene) != GameScenes.end();
  m_fsm.SetFirstState(isGame ? core::GameState::Game : core::GameState::Init);
  m_fsm.InitFsm();
}

void GameManager::ReLaunchApp() {
  qWarning("[GameManager]: ReLaunchApp !");
  Get<INavigationService>().ReLaunchApp();
  InitStateMachine();
}

}  // namespace core
