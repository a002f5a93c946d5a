/*
 * Keeps a lobby tile in step with the device and decides what a tap on it does. A new operation, a
 * changed lock or a game that came, went or closed leads to SetButtonState, which works out the
 * state afresh from the operation, the lock and the files present. A tap acts on that state: it
 * starts a download through GameDownloads or emits OnButtonClicked. Notices from GameDownloads
 * bring progress and the result back, and a lone download begun here may end in a tap of its own.
 */
#include "portal/tiles/downloadable_component.h"

#include <QtCore/QDebug>

#include "content/assets_content_manager.h"
#include "core/event_bus.h"
#include "engine/files.h"
#include "portal/lobby/game_loader_and_opener.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/tiles/downloads_tracker.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"

namespace portal {

using content::HandlerNotification;

namespace {

constexpr int64_t Megabyte = 1 << 20;

}  // namespace

void DownloadableComponent::Awake() {
  AssetsContentManagerProgressComponent::Awake();
  Get<GameDownloads>().OnNotice.Add(this, [this](const auto& notice) {
    // Compares pointers, not contents: tiles share a download because they hold the same game
    // object.
    if (notice.Of == m_contentGame) OnNotice(notice);
  });
  // What games share, or another way to the same game, may have changed this one.
  auto& bus = Get<core::UiBus>();
  bus.On<OnGameDeleted>(this, [this](const auto&) { SetButtonState(); });
  bus.On<OnGameDownloaded>(this, [this](const auto&) { SetButtonState(); });
  bus.On<portal::OnGameClosed>(this, [this](const auto&) { SetButtonState(); });
}

void DownloadableComponent::SetOperation(std::shared_ptr<const liveops_api::Operation> operation) {
  m_operation = std::move(operation);
  m_contentGame = nullptr;
  if (m_operation && m_operation->has_open_game())
    m_contentGame = Get<content::ContentGameConfig>().ConfigureAndGetContentGame(m_operation->open_game());
  SetButtonState();
}

void DownloadableComponent::SetLocked(bool isLocked) {
  m_isExternallyLocked = isLocked;
  SetButtonState();
}

void DownloadableComponent::SetButtonState() {
  m_state = m_operation ? ButtonState::PLAYABLE : ButtonState::INVALID;
  // Starts from PLAYABLE and lets the checks below lower it, so a tile that opens no game stays
  // PLAYABLE.
  if (!m_isExternallyLocked) {
    SetUnlocked();
    if (m_contentGame) SetDownloadState();
    return;
  }
  // Qualified because SetLocked(bool) of this class hides the one without arguments.
  AssetsContentManagerProgressComponent::SetLocked();
  // A popup still opens: it may tell how to unlock the tile.
  if (m_operation && m_operation->has_open_game()) m_state = ButtonState::LOCKED;
}

void DownloadableComponent::SetDownloadState() {
  const auto& game = *m_contentGame;
  // A game without bundles has nothing to fetch and stays PLAYABLE.
  if (game.bundles.empty()) return;
  const auto& manager = Get<content::AssetsContentManager>();
  const bool isInstalled = manager.AreFilesAvailable(game.bundles);
  const bool needsUpdate = game.lobbyDependency && !manager.AreFilesAvailable(game.lobbyDependency->bundles);
  if (!isInstalled || needsUpdate) m_state = ButtonState::DOWNLOADABLE;
  SetSize({}, game.size);
  SetUpdateAvailable(isInstalled, needsUpdate);
  if (game.gameType != liveops_api::GAME_TYPE_BINGO) SetRemoveDataAction([this] { RemoveDownload(); });
  // A tile made while its game is on the way picks up the progress here, even at 0.
  if (const auto progress = Get<GameDownloads>().ProgressOf(m_contentGame)) SetProgress(*progress);
}

void DownloadableComponent::OnClick() {
  if (IsRemovable()) return CancelRemoveData();
  if (IsBusy()) return;
  if (m_state == ButtonState::DOWNLOADABLE) DownloadGame();
  const auto frame = engine::Loop::Current().Frame();
  // The exchange runs only in the PLAYABLE state, so a second tap in the same frame is dropped,
  // while a tap that began a download uses up nothing.
  if (m_state != ButtonState::PLAYABLE || std::exchange(m_clickedInFrame, frame) == frame) return;
  Get<shell::SoundService>().Play(shell::ClipType::BUTTON_CLICK);
  OnButtonClicked();
}

void DownloadableComponent::DownloadGame() {
  const int64_t space = Get<engine::Files>().FreeSpace() / Megabyte;
  qInfo("Available disk space: %lld Minimum required: %lld", (long long)space, (long long)MINIMUM_DISK_SPACE_MB);
  // The division rounds down and the limit itself is refused: 200.9 MB count as 200 and are too
  // little, 201 are enough.
  if (space <= MINIMUM_DISK_SPACE_MB) return GameLoaderAndOpener::TellNoSpace();
  // Set before Start, which sends its first notice before it returns. Progress leaves the flag
  // alone; the end or a failure takes it back.
  m_isOurs = true;
  Get<GameDownloads>().Start(m_contentGame);
}

void DownloadableComponent::OnNotice(const GameDownloads::Notice& notice) {
  if (notice.What == HandlerNotification::Progress)
    return SetProgress(Get<GameDownloads>().ProgressOf(m_contentGame).value_or(0));
  // The game has left the list of downloads by now, so this finds no progress to show. The result
  // comes after it, on top of the fresh state.
  SetButtonState();
  const bool isOurs = std::exchange(m_isOurs, false);
  if (notice.What == HandlerNotification::Error) return SetFailed();
  SetSuccess();
  if (isOurs && notice.CanPlay) PlayLater();
}

// The player sees first that it has come. Whoever has opened something else meanwhile stays there.
engine::Routine DownloadableComponent::PlayLater() {
  co_await engine::Seconds(EndingDuration);
  const auto* lobby = TheLobbyController::Instance();
  if (lobby && !lobby->CurrentGame() && Get<OperationsConsumer>().IsClear()) OnClick();
  Get<DownloadsTracker>().ResetTracker();
}

void DownloadableComponent::RemoveDownload() {
  shell::Ask({.title = "REMOVE_DATA_TITLE",
              .description = "REMOVE_DATA_DESC",
              .decline = "NO",
              .success = "YES",
              .prefersDecline = true,
              .SuccessAction = {this, [this] {
                                  // Remove announces the deletion on the bus, which brings the
                                  // tile back to SetButtonState.
                                  Get<GameDownloads>().Remove(m_contentGame);
                                  Get<shell::SoundService>().Play(shell::ClipType::DELETE);
                                }}});
}

}  // namespace portal
