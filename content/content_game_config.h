#pragma once
#include <memory>
#include <string>
#include <vector>

#include "content/assets_content.h"
#include "engine/app.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace content {

namespace liveops_api = quillongames::api::liveops;

// What the games of one family share, for example all slot machines.
struct ContentLobby {
  AssetsContentGame content = AssetsContentGame::None;
  bool isPreinstalled = false;  // nothing to download
  bool hyperbundle = false;
  std::vector<std::string> bundles;
  std::string icon;  // the name of a picture
};

// What a game of the lobby needs to open.
struct ContentGame {
  std::shared_ptr<const liveops_api::OpenGame> openGame;  // the live-ops operation that asked for it last
  AssetsContentGame content = AssetsContentGame::None;
  std::shared_ptr<const ContentLobby> lobbyDependency;  // null if it has no family
  liveops_api::GameType gameType = liveops_api::GAME_TYPE_INVALID;
  std::string internalId;
  std::vector<std::string> bundles;  // none for a game that comes with the app
  float size = 0;                    // of the download, in megabytes
  bool hyperbundle = false;          // its scene needs nothing but the first bundle
  std::string scene_name;
  std::string icon;       // the name of a picture
  std::string thumbnail;  // of its tile: the name of an address in EndPointsConfiguration
};

// The games that this app has. Each is a packed file of its own, games/NAME.json in any room.
class ContentGameConfig : public engine::Service {
 public:
  ContentGameConfig();

  // In the order of their files' names; the lobby may add more.
  std::vector<std::shared_ptr<ContentGame>> games;

  // The game that a live-ops operation opens, which keeps the operation. Null if the app has no such game.
  std::shared_ptr<ContentGame> ConfigureAndGetContentGame(const liveops_api::OpenGame& openGame);

  // Slot machines and video bingos belong to a family: sets their type and what they share.
  void JoinFamily(ContentGame& game) const;

 private:
  std::shared_ptr<const ContentLobby> m_slotsLobby, m_videoBingoLobby;
};

// Whether two live-ops operations come to the same.
bool IsSameOpenGame(const liveops_api::Operation& one, const liveops_api::Operation& other);
bool IsSameCustomLobby(const liveops_api::CustomLobby& one, const liveops_api::CustomLobby& other);
bool IsSameOpenLink(const liveops_api::Operation& one, const liveops_api::Operation& other);
bool IsSameLoadIAPPopup(const liveops_api::Operation& one, const liveops_api::Operation& other);

}  // namespace content
