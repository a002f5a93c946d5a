#include "portal/hud/lobby_game_type.h"

#include <algorithm>
#include <map>

#include "portal/events.h"

namespace portal {
namespace {

// Games that find their players at tables, by their names in lower case. The others have no lobby of tables.
const std::map<std::string, bool> HasLobbies = {
    {"bingo", false},      {"slots", false},   {"videobingo", false}, {"blackjack", false},
    {"jokerpoker", false}, {"poker", true},    {"roulette", true},    {"buraco", true},
    {"jogodobicho", true}, {"chinchon", true}, {"rummy", true},       {"parcheesi", true},
    {"dominoes", true},    {"tombola", true},  {"tute", true},        {"belote", true}};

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
  const auto game = HasLobbies.find(name);
  if (game == HasLobbies.end()) return LobbyGameType::HOME;
  return game->second ? LobbyGameType::PORTINGGAME : LobbyGameType::PORTINGGAMETABLE;
}

}  // namespace portal
