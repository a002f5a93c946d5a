#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "content/assets_content_manager.h"
#include "content/content_game_config.h"
#include "portal/lobby/neighbours.h"

namespace portal {

using DownloadProgress = shell::Callback<const content::AssetsContentManagerHandler&>;

// Fetches what a game still needs on the device, old revisions included, and then opens it. Each request is of its own
// game, whatever is asked for meanwhile.
class GameLoaderAndOpener : public engine::Piece {
 public:
  // The progress ends with Completed, or with Error.
  void OpenGame(const liveops_api::OpenGame& openGame, DownloadProgress onProgress = {});
  // The same, without opening it. If it fails, only the progress tells, unless the device is full.
  void PrepareGameToOpen(const liveops_api::OpenGame& openGame, DownloadProgress onProgress);
  // To the player.
  static void TellFailed();
  static void TellNoSpace();

  static bool NeedsDownload(const liveops_api::OpenGame& openGame);
  // The game's bundles and those of its family that are missing here or outdated.
  static std::vector<std::string> MissingBundles(const content::ContentGame& game);

 private:
  struct Request {
    std::shared_ptr<content::ContentGame> Game;
    DownloadProgress OnProgress;
    bool IsForceOpen = false;
  };
  void DownloadGame(Request request);
  static void Finish(Request& request);
  static void Fail(Request& request, content::AssetsContentError error);
};

}  // namespace portal
