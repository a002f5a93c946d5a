#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/described.h"
#include "engine/app.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace portal {

namespace liveops_api = quillongames::api::liveops;

// The lobby that every player has, whatever live-ops says: bingo, and the others. Each opens its game, or invites to
// the portal's main app if this one has no such game. What the others are is packed as OthersLobby.json.
class FixedLobby : public engine::Service {
 public:
  FixedLobby();

  // The two large tiles, in the language of this moment.
  std::vector<liveops_api::LobbyElement> MainShortcuts() const;
  liveops_api::CustomLobby Others() const;

  // Writes the invitations in the lobby anew, in the language of this moment. False if it has none.
  bool Translate(liveops_api::CustomLobby& lobby) const;

  // The game that a tile shows: by what it opens, or by its picture.
  liveops_api::GameType GameOf(const liveops_api::LobbyElement& element) const;

 private:
  struct OtherGame {
    std::string picture;  // on the portal's asset network
    bool isLarge = false;
    std::string gameType, internalId;  // the id only of the large ones
    std::string name;                  // a text key
    FIELDS(picture, isLarge, gameType, internalId, name)
  };
  struct OthersLobby {
    std::string storePage;
    std::vector<OtherGame> games;
    FIELDS(storePage, games)
  };
  std::string AddressOf(const std::string& picture) const;
  liveops_api::Operation Invitation(const OtherGame& game) const;

  OthersLobby m_others;
};

}  // namespace portal
