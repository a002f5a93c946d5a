#pragma once
#include <string_view>

#include "core/fsm.h"
#include "engine/app.h"

namespace core {

// Where the player is. The numbers are stored and logged.
enum class GameState {
  Init = 0,
  Loading = 1,    // the start-up steps run
  MainLobby = 2,  // the home lobby
  OtherGameLobby = 3,
  Bazaar = 4,
  EditProfile = 5,
  Game = 6,
};
std::string_view NameOf(GameState state);

// Knows where the player is, and starts the app anew. Making it makes the core services, which live as long as
// the app does.
class GameManager : public engine::Service {
 public:
  // Once for each app; later calls do nothing.
  static void CreateGameManager() { engine::App::Current().Get<GameManager>(); }
  GameManager();

  core::GameState GameState() const { return m_fsm.Current(); }
  void SetNewState(core::GameState state) { m_fsm.SetState(state); }

  // Unloads every scene but the main one and runs the start-up again.
  void ReLaunchApp();

 private:
  void RegisterServices();
  void BuildFsm();
  void InitStateMachine();

  FsmController<core::GameState> m_fsm;
};

}  // namespace core
