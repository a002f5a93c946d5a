#include "portal/lobby/game_loader_and_opener.h"

#include <QtCore/QDebug>

#include "content/loaded_asset_bundles.h"
#include "core/event_bus.h"
#include "portal/lobby/the_lobby_controller.h"
#include "shell/popup/question.h"

namespace portal {

using content::AssetsContentManager;
using content::AssetsContentManagerHandler;
using content::ContentGame;
using content::HandlerNotification;
using engine::App;

namespace {

int Count(const std::vector<std::string>& bundles) { return int(bundles.size()); }

}  // namespace

void GameLoaderAndOpener::OpenGame(const liveops_api::OpenGame& openGame, DownloadProgress onProgress) {
  auto game = Get<content::ContentGameConfig>().ConfigureAndGetContentGame(openGame);
  if (game && GameLauncher::CanOpen(openGame)) return DownloadGame({std::move(game), std::move(onProgress), true});
  // The lobby says why not.
  if (auto* lobby = TheLobbyController::Instance()) lobby->OpenGame(openGame);
  onProgress({.Notification = HandlerNotification::Error});
}

void GameLoaderAndOpener::PrepareGameToOpen(const liveops_api::OpenGame& openGame, DownloadProgress onProgress) {
  if (auto game = Get<content::ContentGameConfig>().ConfigureAndGetContentGame(openGame))
    DownloadGame({std::move(game), std::move(onProgress), false});
  else
    onProgress({.Notification = HandlerNotification::Error});
}

bool GameLoaderAndOpener::NeedsDownload(const liveops_api::OpenGame& openGame) {
  const auto game = App::Current().Get<content::ContentGameConfig>().ConfigureAndGetContentGame(openGame);
  return game && !MissingBundles(*game).empty();
}

std::vector<std::string> GameLoaderAndOpener::MissingBundles(const ContentGame& game) {
  auto bundles = game.bundles;
  if (game.lobbyDependency)
    for (const auto& shared : game.lobbyDependency->bundles)
      if (!App::Current().Get<content::LoadedAssetBundles>().Find(shared)) bundles.push_back(shared);
  qInfo("[GameLoaderAndOpener] All bundles game needed: Count: %d. Downloading it...", Count(bundles));
  const auto& manager = App::Current().Get<AssetsContentManager>();
  std::erase_if(bundles, [&](const auto& name) { return manager.IsFileUpdated(name); });
  qInfo("[GameLoaderAndOpener] Discarded Bundles in disk. Bundles to download now: Count: %d", Count(bundles));
  return bundles;
}

void GameLoaderAndOpener::DownloadGame(Request request) {
  auto missing = MissingBundles(*request.Game);
  if (missing.empty()) return Finish(request);
  const auto shared = std::make_shared<Request>(std::move(request));
  const auto onHandler = [shared](const AssetsContentManagerHandler& handler) {
    if (handler.Notification == HandlerNotification::Completed)
      Finish(*shared);
    else
      shared->OnProgress(handler);
  };
  const auto onError = [shared](content::AssetsContentError error) { Fail(*shared, error); };
  Get<AssetsContentManager>().GetAsync(std::move(missing), {this, onHandler, onError});
}

void GameLoaderAndOpener::Finish(Request& request) {
  request.OnProgress({.P = 100, .Notification = HandlerNotification::Completed});
  auto* lobby = TheLobbyController::Instance();
  if (request.IsForceOpen && lobby) lobby->OpenGame(*request.Game->openGame);
}

// A later attempt starts clean.
void GameLoaderAndOpener::Fail(Request& request, content::AssetsContentError error) {
  auto& manager = App::Current().Get<AssetsContentManager>();
  for (const auto& bundle : request.Game->bundles) manager.Del(bundle);
  qInfo("[GameLoaderAndOpener] Download stopped, removed data after error: %s",
        content::NameOf(request.Game->content).data());
  request.OnProgress({.Notification = HandlerNotification::Error});
  if (error == content::AssetsContentError::NotEnoughSpace)
    TellNoSpace();
  else if (request.IsForceOpen)
    TellFailed();
}

void GameLoaderAndOpener::TellFailed() {
  shell::Ask({.title = "POPUP_ERROR_TITLE", .description = "LOBBY_DOWNLOAD_FAILED", .success = "CLOSE"});
}

void GameLoaderAndOpener::TellNoSpace() {
  shell::Ask(
      {.title = "NOT_ENOUGH_DISK_SPACE_TITLE", .description = "NOT_ENOUGH_DISK_SPACE_DESC", .success = "ACCEPT"});
}

}  // namespace portal
