#include "portal/hud/lobby_game_type.h"

#include <algorithm>
#include <map>

#include "core/described.h"
#include "core/scene_utils.h"
#include "engine/packed.h"
#include "portal/events.h"

namespace portal {
namespace {

struct PackedGame {
  std::string scene_name;
  FIELDS(scene_name)
};

}  // namespace

LobbyGameType ParseGameType(const std::string& gameId) {
  static const std::map<std::string, LobbyGameType> own = {{GameIds::Bingo, LobbyGameType::BINGO},
                                                           {GameIds::Slots, LobbyGameType::INVALID},
                                                           {GameIds::SlotsMachine, LobbyGameType::SLOTS},
                                                           {GameIds::Bazaar, LobbyGameType::BAZAAR},
                                                           {GameIds::VideoBingoMachine, LobbyGameType::VIDEOBINGO}};
  if (const auto found = own.find(gameId); found != own.end()) return found->second;
  std::string name = gameId;
  std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
  // A game that finds its players at tables begins in the lobby of the tables.
  PackedGame game;
  if (!core::FromJson(engine::Packed::Read("games/" + name + ".json").Data, game)) return LobbyGameType::HOME;
  const bool hasLobby = game.scene_name == core::SceneUtils::LobbiesScene;
  return hasLobby ? LobbyGameType::PORTINGGAME : LobbyGameType::PORTINGGAMETABLE;
}

}  // namespace portal
