#include "portal/tiles/download_settings_controller.h"

#include "content/assets_content_manager.h"
#include "portal/tiles/game_downloads.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"

namespace portal {

void DownloadSettingsController::Awake() {
  m_fullSize = Get<content::AssetsContentManager>().CacheSize();
  On("BTN_DeleteContent", [this] { ShowDeleteConfirmationPopup(); });
  for (const char* close : {"BTN_Close", "BTN_Background"}) On(close, [this] { Unload(); });
  const auto click = [](auto) { Get<shell::SoundService>().Play(shell::ClipType::BUTTON_CLICK); };
  for (const char* preference : {"CHK_WifiDownload", "CHK_AutoDownload"}) OnToggle(preference, click);
  OnSelect("DRP_AutoRemove", click);
}

void DownloadSettingsController::ShowDeleteConfirmationPopup() {
  shell::Ask({.title = "DELETE_CONTENT_TITLE",
              .description = "DELETE_CONTENT_DESC",
              .decline = "NO",
              .success = "YES",
              .prefersDecline = true,
              .SuccessAction = {this, [this] { DeleteContent(); }}});
}

void DownloadSettingsController::DeleteContent() {
  for (const auto& game : Get<content::ContentGameConfig>().games) {
    if (game->bundles.empty()) continue;
    Get<GameDownloads>().Remove(game);
    if (!game->lobbyDependency) continue;
    for (const auto& shared : game->lobbyDependency->bundles) Get<content::AssetsContentManager>().Del(shared);
  }
  Get<shell::SoundService>().Play(shell::ClipType::DELETE);
  Set(m_fullSize, Get<content::AssetsContentManager>().CacheSize());
}

}  // namespace portal
