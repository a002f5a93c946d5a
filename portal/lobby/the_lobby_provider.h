#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace portal {

namespace liveops_api = quillongames::api::liveops;

// What the lobby shows beside its live-ops layout: the slots platform's machines, and which games are closed to whom.
class TheLobbyProvider : public engine::Service {
 public:
  std::shared_ptr<const liveops_api::MainLobby> GetMainLobby() const;
  // The machines in the platform's order; none while it has not answered.
  std::vector<liveops_api::LobbyElement> GetKlavionShortcuts() const;
  // A game that is closed to everybody is announced and cannot be tapped, except by whoever has a seat there; testers
  // see theirs marked instead.
  void ApplyRemoteDisabledGames(liveops_api::CustomLobby& lobby) const;
  bool IsClosed(const liveops_api::Game& game) const;
  // Puts the platform's shortcut in the place of an element that names a machine by its ID.
  void ApplyLockedGames(liveops_api::CustomLobby& lobby) const;

  struct WhitelistGame {
    std::string game_type;  // "Slots"
    std::string internal_id;
    FIELDS(game_type, internal_id)
  };
  // The remote file.
  struct RemoteConfiguration {
    std::vector<WhitelistGame> disabled_games, enabled_games;
    std::vector<std::string> whitelist;  // user names in lower case
    FIELDS(disabled_games, enabled_games, whitelist)
  };
};

}  // namespace portal
