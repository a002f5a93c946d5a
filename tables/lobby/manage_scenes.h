#pragma once
#include "core/table_lobby.h"
#include "engine/latest.h"
#include "portal/lobby/neighbours.h"
#include "tables/lobby/entrance.h"
#include "tables/record/game_record.h"

namespace tables {

// Puts a game's table in the place of its lobby, and the lobby back when the player leaves. The portal knows only the
// lobby's scene: whatever it closes or opens meanwhile, nobody stays at a table without a screen.
class ManageScenes : public core::ITableLobby {
 public:
  static constexpr const char* ChooseTableScene = "PopUpChooseTable";

  ManageScenes();
  ~ManageScenes() override { EndLife(); }

  // Answers when the table stands on the screen.
  void JoinGameUnloadLobbies(engine::Reply<engine::Nothing> reply = {});
  // Leaves the table. The lobby takes the player to the room that they came from.
  void UnloadGameJoinLobbies(engine::Reply<engine::Nothing> onLobby = {});
  // A scene of a table is shown, or on its way.
  bool IsInGame() const { return m_isInGame; }

  // The home button of the lobby.
  void HomeButtonPressed();

  // For the rest of the app.
  bool IsGameLoaded(const std::string& gameId) const override;
  void UnloadGameJoinLobbies(const std::string& gameId, engine::Reply<engine::Nothing> onLobby) override;

 private:
  engine::Routine Enter(std::string scene, engine::Reply<engine::Nothing> reply);
  engine::Routine Return(std::string scene, engine::Reply<engine::Nothing> onLobby);
  void LeaveTable();
  engine::Routine GiveUpSeat(std::string table, bool isWon);
  bool HasLobby() const;  // the game that is open
  void KeepTable();
  void OnGameClosed();
  engine::Routine TellExited(std::string game);
  void OnSessionFinished();

  bool m_isInGame = false;
  std::string m_scene;  // of the table
  engine::Latest m_entering;
};

// What the home lobby asks of the tables.
class TableGames : public portal::ITableGames {
 public:
  bool Has(portal::liveops_api::GameType type) const override { return GameRecord::Find(type) != nullptr; }
  bool KeepsSeat(portal::liveops_api::GameType type) const override {
    const auto* game = GameRecord::Find(type);
    return game && game->Reconnects && Get<Entrance>().TableToReturnTo(game->Id);
  }
  bool IsInLobby() const override;
  const std::string& CurrentGroupId() const override;
  void JoinTableDirectly(const std::string& groupId) override;
};

}  // namespace tables
