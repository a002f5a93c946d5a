#include "core/scene_manager_module.h"

#include "core/event_bus.h"
#include "core/navigation_events.h"

namespace core {
namespace {

// Where the player is in these scenes. The other scenes lie over a place and change none.
struct Place {
  const char* Scene;
  GameState State;
};
constexpr Place Places[] = {
    {SceneUtils::LobbyScene, GameState::MainLobby},  {SceneUtils::BazaarScene, GameState::Bazaar},
    {SceneUtils::LobbiesScene, GameState::Game},     {SceneUtils::EditProfileScene, GameState::EditProfile},
    {SceneUtils::BingoMobile, GameState::Game},      {SceneUtils::SlotsMobile, GameState::Game},
    {SceneUtils::VideoBingoScene, GameState::Game},  {SceneUtils::BlackJack, GameState::Game},
    {SceneUtils::JokerPokerLayout, GameState::Game},
};

const Place* PlaceOf(const std::string& scene) {
  const auto found =
      std::find_if(std::begin(Places), std::end(Places), [&](auto& place) { return place.Scene == scene; });
  return found == std::end(Places) ? nullptr : found;
}

}  // namespace

SceneManagerModule::SceneManagerModule() {
  if (const auto* active = Get<engine::Scenes>().Active()) m_currentScene.SceneName = active->Name();

  auto& bus = Get<UiBus>();
  bus.On<OnCustomLobbyOpenedEvent>(this, [this](const auto&) {
    m_isMainLobby = false;
    SetLobbyState();
  });
  bus.On<OnCustomLobbyClosedEvent>(this, [this](const auto&) {
    m_isMainLobby = true;
    SetLobbyState();
  });
}

void SceneManagerModule::SetGameManagerState(core::GameState state) { Get<GameManager>().SetNewState(state); }
void SceneManagerModule::SetLobbyState() {
  SetGameManagerState(m_isMainLobby ? GameState::MainLobby : GameState::OtherGameLobby);
}

engine::SceneOperation SceneManagerModule::LoadScene(const std::string& sceneName,
                                                     engine::Scenes::Preparation prepare) {
  if (const auto* place = PlaceOf(sceneName)) SetGameManagerState(place->State);
  qWarning("[SceneManagerModule]: Loading scene -> (%s)!", sceneName.c_str());
  m_currentScene.SceneName = sceneName;
  if (SceneExists(sceneName))
    qWarning("[SceneManagerModule]: Warning! This scene is already created (%s)!", sceneName.c_str());
  const auto operation = Get<engine::Scenes>().Load(sceneName, engine::Scenes::Mode::Beside, std::move(prepare));
  std::erase_if(m_loads, [](const auto& load) { return load.IsDone(); });
  m_loads.push_back(operation);
  return operation;
}

std::optional<engine::SceneOperation> SceneManagerModule::UnloadScene(const std::string& sceneName) {
  if (const auto* place = PlaceOf(sceneName); place && place->State != GameState::MainLobby) SetLobbyState();
  qWarning("[SceneManagerModule]: UnLoading scene -> (%s)!", sceneName.c_str());
  return Get<engine::Scenes>().Unload(sceneName);
}

bool SceneManagerModule::SceneExists(const std::string& sceneName) {
  const auto& scenes = Get<engine::Scenes>();
  return scenes.IsLoading(sceneName) || scenes.IsLoaded(sceneName);
}

void SceneManagerModule::UnloadAllScenes() {
  if (!std::exchange(m_isRestarting, true)) Restart();
}

engine::Routine SceneManagerModule::Restart() {
  do co_await engine::EndOfFrame();
  while (UnloadOthers());
  m_isRestarting = false;
  Get<UiBus>().Send(OnRestartAppEvent());
}

bool SceneManagerModule::UnloadOthers() {
  auto& scenes = Get<engine::Scenes>();
  // A scene that is still loading arrives while the others leave, and goes then.
  bool areThere = std::any_of(m_loads.begin(), m_loads.end(), [](const auto& load) { return !load.IsDone(); });
  const auto loaded = scenes.Loaded();
  for (auto scene = loaded.rbegin(); scene != loaded.rend(); ++scene) {
    if ((*scene)->Name() == SceneUtils::VeltraAppMainScene) continue;
    scenes.Unload(**scene);
    areThere = true;
  }
  return areThere;
}

}  // namespace core
