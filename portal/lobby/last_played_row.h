#pragma once
#include <vector>

#include "quillongames/api/liveops/operation.pb.h"

namespace portal {

constexpr int MAX_PLAYED_GAMES = 8;

// Puts tiles of the games that the player opened last behind those in the list, the newest first, without repeating
// one. A newcomer's are packed as LobbyDefaultLastPlayedGames.json.
void AddLastPlayedGames(std::vector<quillongames::api::liveops::LobbyElement>& list);

// Those of the tiles that open a game which there is.
std::vector<quillongames::api::liveops::LobbyElement> SetSortedShortcuts(
    const std::vector<quillongames::api::liveops::LobbyElement>& elements);

}  // namespace portal
