/*
 * Builds the list of games from packed JSON files and finds the game that a live-ops operation
 * means. The constructor loads the two lobbies first, because JoinFamily hands them to each game
 * as it is added. Games of one family share the same lobby object. The free functions at the end
 * compare operations by the fields that decide what they open.
 */
#include "content/content_game_config.h"

#include <google/protobuf/util/message_differencer.h>

#include <QtCore/QDebug>
#include <QtCore/QDir>
#include <map>

#include "core/described.h"
#include "engine/guard.h"
#include "engine/packed.h"

namespace content {

using liveops_api::GameType;
using liveops_api::OpenGame;
using liveops_api::Operation;

namespace {

struct PackedLobby {
  std::string content, icon;
  bool isPreinstalled = false, hyperbundle = false;
  std::vector<std::string> bundles;
  FIELDS(content, icon, isPreinstalled, hyperbundle, bundles)
};

struct PackedGame {
  std::string content, gameType, internalId, scene_name, icon, thumbnail;
  std::vector<std::string> bundles;
  double size = 0;
  bool hyperbundle = false;
  FIELDS(content, gameType, internalId, scene_name, icon, thumbnail, bundles, size, hyperbundle)
};

template <class Record>
Record Load(const std::string& path) {
  Record record;
  // An unreadable file is reported and the record is returned all the same, so callers get a value
  // in either case.
  if (!core::FromJson(engine::Packed::Read(path).Data, record)) engine::ReportFault("Packed", path + " is unreadable");
  return record;
}

std::shared_ptr<const ContentLobby> LobbyOf(const PackedLobby& packed) {
  return std::make_shared<ContentLobby>(ContentLobby{ContentNamed(packed.content), packed.isPreinstalled,
                                                     packed.hyperbundle, packed.bundles, packed.icon});
}

std::shared_ptr<ContentGame> GameOf(const PackedGame& packed) {
  auto game = std::make_shared<ContentGame>();
  game->content = ContentNamed(packed.content);
  // For an unknown name the type stays GAME_TYPE_INVALID. The game is still listed, and JoinFamily
  // may yet set its type by its content.
  if (!liveops_api::GameType_Parse(packed.gameType, &game->gameType))
    engine::ReportFault("ContentGameConfig", "There is no game type " + packed.gameType);
  game->internalId = packed.internalId;
  game->bundles = packed.bundles;
  game->size = float(packed.size);
  game->hyperbundle = packed.hyperbundle;
  game->scene_name = packed.scene_name;
  game->icon = packed.icon;
  game->thumbnail = packed.thumbnail;
  return game;
}

}  // namespace

ContentGameConfig::ContentGameConfig() {
  const auto lobbies = Load<std::map<std::string, PackedLobby>>("ContentLobbies.json");
  // The file must hold both keys, as at throws for one that is not there.
  m_slotsLobby = LobbyOf(lobbies.at("slots"));
  m_videoBingoLobby = LobbyOf(lobbies.at("videobingo"));
  for (const QString& file :
       QDir(QStringLiteral(":/packed/games")).entryList({QStringLiteral("*.json")}, QDir::Files)) {
    // The directory lists bare file names, so the folder is put in front again for the path that
    // Load reads.
    games.push_back(GameOf(Load<PackedGame>("games/" + file.toStdString())));
    JoinFamily(*games.back());
  }
}

void ContentGameConfig::JoinFamily(ContentGame& game) const {
  // The content decides the type first, then the type picks the lobby, so the order matters. A
  // game with content VideoBingos becomes GAME_TYPE_VIDEO_BINGO whatever its file says and gets
  // that lobby; one with other content but type GAME_TYPE_SLOTS gets the slots lobby.
  if (game.content == AssetsContentGame::Slots) game.gameType = liveops_api::GAME_TYPE_SLOTS;
  if (game.content == AssetsContentGame::VideoBingos) game.gameType = liveops_api::GAME_TYPE_VIDEO_BINGO;
  if (game.gameType == liveops_api::GAME_TYPE_SLOTS) game.lobbyDependency = m_slotsLobby;
  if (game.gameType == liveops_api::GAME_TYPE_VIDEO_BINGO) game.lobbyDependency = m_videoBingoLobby;
}

std::shared_ptr<ContentGame> ContentGameConfig::ConfigureAndGetContentGame(const OpenGame& openGame) {
  for (const auto& game : games) {
    // Both type and id must match, since the same id may occur under two types. The first match
    // wins.
    if (game->gameType != openGame.game().game_type() || game->internalId != openGame.game().internal_id()) continue;
    // Whoever opens the game anew may hand in what the game holds.
    if (game->openGame.get() != &openGame) game->openGame = std::make_shared<OpenGame>(openGame);
    return game;
  }
  qInfo("ContentGameConfig: cannot find content game for operation, internalID: %s",
        openGame.game().internal_id().c_str());
  return nullptr;
}

bool IsSameOpenGame(const Operation& one, const Operation& other) {
  // Type and id identify the game, as in ConfigureAndGetContentGame; other differences between the
  // operations do not count.
  const auto &game = one.open_game().game(), &otherGame = other.open_game().game();
  return game.game_type() == otherGame.game_type() && game.internal_id() == otherGame.internal_id();
}
bool IsSameCustomLobby(const liveops_api::CustomLobby& one, const liveops_api::CustomLobby& other) {
  return one.game_type() == other.game_type();
}
bool IsSameOpenLink(const Operation& one, const Operation& other) {
  return one.open_url_link().url() == other.open_url_link().url();
}
bool IsSameLoadIAPPopup(const Operation& one, const Operation& other) {
  // Compares the whole message, so popups that differ in any one field count as different.
  return google::protobuf::util::MessageDifferencer::Equals(one.show_iap_popup(), other.show_iap_popup());
}

}  // namespace content
