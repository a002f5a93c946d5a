#include "portal/lobby/last_played_row.h"

#include <algorithm>

#include "content/end_points_configuration.h"
#include "core/storage/player_pref_service.h"
#include "engine/packed.h"
#include "login/klavion/klavion_service.h"
#include "portal/lobby/game_names.h"
#include "profile/user_session_data.h"

namespace portal {

using content::EndPointsConfiguration;
using engine::App;
using liveops_api::GameType;
using liveops_api::LobbyElement;
using profile::LastPlayedGamesEntry;

namespace {

struct DefaultGames {
  std::vector<LastPlayedGamesEntry> defaultLastPlayedGames;
  FIELDS(defaultLastPlayedGames)
};

bool HasMachine(const std::string& internalId) {
  const auto& answer = App::Current().Get<login::KlavionService>().LobbyResponse;
  const auto id = NumberIn(internalId);
  return answer && id && std::any_of(answer->Games.begin(), answer->Games.end(), [&](const auto& machine) {
           return machine.GameId == *id;
         });
}

// Once the slots platform has answered, it is known which machines there still are.
bool IsIncompatible(const LastPlayedGamesEntry& entry) {
  if (!App::Current().Get<login::KlavionService>().LobbyResponse) return false;
  if (entry.Game == "Bazaar") return true;
  return entry.Game == "Slots" &&
         (entry.InternalId.empty() || (NumberIn(entry.InternalId) && !HasMachine(entry.InternalId)));
}

std::vector<LastPlayedGamesEntry> PlayedGames() {
  auto games = App::Current().Get<profile::UserSessionData>().LastPlayedGames();
  std::erase_if(games, IsIncompatible);
  return games;
}

// What newcomers find there, remembered as if they had played it. While the account's own games are still on their way
// it is only shown, or it would take their place.
std::vector<LastPlayedGamesEntry> GamesForNewcomers() {
  DefaultGames defaults;
  core::FromJson(engine::Packed::Read("LobbyDefaultLastPlayedGames.json").Data, defaults);
  auto& games = defaults.defaultLastPlayedGames;
  auto& preferences = App::Current().Get<core::PlayerPrefService>();
  if (!preferences.IsComplete()) {
    std::erase_if(games, IsIncompatible);
    return games;
  }
  for (const auto& entry : games)
    App::Current().Get<profile::UserSessionData>().SetGamePlayed(entry.Game, entry.InternalId, false);
  if (!games.empty()) preferences.Save();
  return PlayedGames();
}

// Records of other versions hold the protocol's names; belote's has always been written so.
GameType TypeOfRecord(const std::string& game) {
  if (game == "GAME_TYPE_Belote") return liveops_api::GAME_TYPE_BELOTE;
  GameType type = liveops_api::GAME_TYPE_INVALID;
  if (liveops_api::GameType_Parse(game, &type)) return type == liveops_api::GAME_TYPE_BELOTE ? GameType(0) : type;
  return TypeNamed(game);
}

std::string ThumbnailOf(GameType type, std::string internalId) {
  const auto& games = App::Current().Get<content::ContentGameConfig>().games;
  const auto found =
      std::find_if(games.begin(), games.end(), [type](const auto& game) { return game->gameType == type; });
  if (found == games.end()) return {};
  if (type == liveops_api::GAME_TYPE_VIDEO_BINGO) std::erase(internalId, ' ');
  std::string address = App::Current().Get<EndPointsConfiguration>().Named((*found)->thumbnail);
  if (const size_t tag = address.find("{0}"); tag != address.npos) address.replace(tag, 3, internalId);
  return address;
}

bool IsSameGame(const LobbyElement& one, const LobbyElement& other) {
  const auto &game = one.op().open_game().game(), &otherGame = other.op().open_game().game();
  return game.game_type() == otherGame.game_type() && game.internal_id() == otherGame.internal_id();
}

}  // namespace

void AddLastPlayedGames(std::vector<LobbyElement>& list) {
  auto games = PlayedGames();
  if (games.empty()) games = GamesForNewcomers();
  int added = 0;
  for (auto entry = games.rbegin(); entry != games.rend() && added < MAX_PLAYED_GAMES; ++entry) {
    const auto type = TypeOfRecord(entry->Game);
    const auto address = ThumbnailOf(type, entry->InternalId);
    if (address.empty()) continue;
    LobbyElement element;
    element.set_badge(liveops_api::LOBBY_ELEMENT_BADGE_NONE);
    element.set_small_asset_url(address);
    *element.mutable_op() = *OperationToOpen(type, entry->InternalId);
    if (std::any_of(list.begin(), list.end(), [&](const auto& known) { return IsSameGame(known, element); })) continue;
    list.push_back(std::move(element));
    ++added;
  }
}

std::vector<LobbyElement> SetSortedShortcuts(const std::vector<LobbyElement>& elements) {
  std::vector<LobbyElement> sorted;
  std::copy_if(elements.begin(), elements.end(), std::back_inserter(sorted), [](const LobbyElement& element) {
    const auto& game = element.op().open_game().game();
    return element.op().has_open_game() &&
           (game.game_type() != liveops_api::GAME_TYPE_SLOTS || HasMachine(game.internal_id()));
  });
  return sorted;
}

}  // namespace portal
