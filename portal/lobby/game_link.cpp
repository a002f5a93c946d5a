#include "portal/lobby/game_link.h"

#include <QtCore/QDir>
#include <QtCore/QUrl>

#include "core/described.h"
#include "engine/packed.h"
#include "portal/lobby/game_names.h"

namespace portal {
namespace {

struct PackedGame {
  std::string gameType, internalId;
  FIELDS(gameType, internalId)
};

// As addresses outside the app hold it.
std::string Around(const std::string& link) {
  return "veltrajuegos://open?deep_link_value=" + QUrl::toPercentEncoding(QString::fromStdString(link)).toStdString();
}

const QDir Packed(QStringLiteral(":/packed/games"));

}  // namespace

std::vector<std::string> NamesOfGames() {
  std::vector<std::string> names;
  for (const auto& file : Packed.entryList({QStringLiteral("*.json")}, QDir::Files, QDir::Name))
    names.push_back(file.chopped(5).toStdString());
  return names;
}

std::string LinkToGame(liveops_api::GameType type, const std::string& internalId) {
  if (type == liveops_api::GAME_TYPE_BAZAAR) return "veltrajuegos://link?open=bazar";  // a place, not a game
  return "veltrajuegos://link?play=" + TypeName(type) + "&subGame=" + internalId;
}

std::string LinkToGame(const std::string& name) {
  if (name == "games")
    return Around("veltrajuegos://link?open=homelobby&subLevel=" + TypeName(liveops_api::GAME_TYPE_OTHERS));
  // A family's first: "slots-lucky_fair" for "slots".
  const auto files = Packed.entryList({QString::fromStdString(name) + QStringLiteral(".json"),
                                       QString::fromStdString(name) + QStringLiteral("-*.json")},
                                      QDir::Files, QDir::Name);
  PackedGame game;
  auto type = liveops_api::GAME_TYPE_INVALID;
  if (files.isEmpty() || !core::FromJson(engine::Packed::Read("games/" + files[0].toStdString()).Data, game) ||
      !liveops_api::GameType_Parse(game.gameType, &type))
    return name;
  return Around(LinkToGame(type, game.internalId));
}

}  // namespace portal
