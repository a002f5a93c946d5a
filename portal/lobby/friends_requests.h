#pragma once
#include <optional>
#include <string>

#include "portal/lobby/game_loader_and_opener.h"

namespace portal {

class TheLobbyController;

// Leads the player to a friend's table when the friends' activity asks for it: tells whether the game is there and open
// to them, changes to it and sits them down.
class FriendsRequests : public engine::Piece {
 public:
  explicit FriendsRequests(TheLobbyController& lobby);

 private:
  static void CheckGameInstalled(OnCheckGameInstalled request);
  static void CheckGameLocked(OnCheckGameLocked request);
  engine::Routine CheckPendingActions(OnCheckPendingActionsToJoinGame request);
  void ChangeGame(OnChangeGameRequested request);
  void Change(OnChangeGameRequested request);  // now
  void EnterTable(OnEnterTableRequested request) const;

  // What the player has before them.
  struct Place {
    std::shared_ptr<const liveops_api::OpenGame> Game;
    std::string Table;
    int Screens = 0;
  };
  Place Here() const;
  static std::optional<liveops_api::LobbyElement> GetLobbyElement(liveops_api::GameType type,
                                                                  const std::string& internalId);

  TheLobbyController& m_lobby;
  GameLoaderAndOpener m_loader;
};

}  // namespace portal
