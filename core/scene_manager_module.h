#pragma once
#include <optional>
#include <string>
#include <vector>

#include "core/game_manager.h"
#include "core/navigation.h"
#include "engine/owner.h"
#include "engine/routine.h"
#include "engine/scenes.h"

namespace core {

// The scenes that navigation loaded, and what they say about where the player is.
class SceneManagerModule : public engine::Piece {
 public:
  SceneManagerModule();

  const SceneModel& CurrentScene() const { return m_currentScene; }
  engine::SceneOperation LoadScene(const std::string& sceneName, engine::Scenes::Preparation prepare);
  std::optional<engine::SceneOperation> UnloadScene(const std::string& sceneName);
  static bool SceneExists(const std::string& sceneName);

  // Once at a time; a second call while it runs does nothing.
  void UnloadAllScenes();

 private:
  engine::Routine Restart();
  // Asks all scenes but the main one to leave; whether any is still there or on its way.
  bool UnloadOthers();
  void SetLobbyState();
  void SetGameManagerState(core::GameState state);

  SceneModel m_currentScene;
  std::vector<engine::SceneOperation> m_loads;  // since the last restart; some may be done
  bool m_isRestarting = false;
  bool m_isMainLobby = false;  // known from the first custom lobby on
};

}  // namespace core
