/*
 * Runs the downloads that tiles ask for and tells the tiles how they fare. Start enters a game in
 * m_downloads and hands it to the loader, whose reports all arrive in OnDownloadHandler. Progress
 * updates the entry; completion or an error erases it before anyone is told, so ProgressOf has a
 * value just while a game is on its way. DownloadsTracker is told of starts and completions and
 * decides whether the game may open by itself.
 */
#include "portal/tiles/game_downloads.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"
#include "portal/lobby/lobby_events.h"
#include "portal/tiles/downloads_tracker.h"
#include "shell/sound/sound_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace portal {

using content::AssetsContentGame;
using content::AssetsContentManagerHandler;
using content::HandlerNotification;
using shell::ClipType;
using telemetry::TriggerType;

namespace {

constexpr const char* GAME_OR_MACHINE_DOWNLOAD_START_ACTION_NAME = "game.%1.download.start";
constexpr const char* GAME_OR_MACHINE_DOWNLOAD_END_ACTION_NAME = "game.%1.download.end";

// "poker", "slots.luckyfair", "videobingos.yum_yum"
QString TrackedName(const content::ContentGame& game) {
  const std::string content(content::NameOf(game.content));
  const auto& id = game.internalId;
  if (id.empty())
    return game.content == AssetsContentGame::PokerTexasHoldem ? "poker" : QString::fromStdString(content);
  const auto& machines = engine::App::Current().Get<telemetry::SlotsActionTriggerer>();
  const auto own = game.content == AssetsContentGame::Slots ? machines.GetSlotsMachineName(id) : id;
  return QString::fromStdString(content + "." + own);
}

void TrackActionTrigger(const content::ContentGame& game, const char* action, TriggerType type) {
  // Turns "slots.Lucky Fair" into "game.slots.lucky_fair.download.start".
  const auto name = QString::fromLatin1(action).arg(TrackedName(game)).toLower().replace(u' ', u'_');
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(name.toStdString(), type);
}

}  // namespace

void GameDownloads::Start(const Game& game) {
  // The entry doubles as the lock against a second start. It is made before the notice because
  // tiles answer that by asking for ProgressOf.
  if (!m_downloads.try_emplace(game, 0).second) return;
  Get<DownloadsTracker>().UpdateDownloads(true);
  OnNotice({game, HandlerNotification::Progress});
  // The copy of the pointer in the handler keeps the game alive until the loader lets go of the
  // handler.
  const auto onHandler = [this, game](const AssetsContentManagerHandler& handler) { OnDownloadHandler(game, handler); };
  m_loader.PrepareGameToOpen(*game->openGame, {this, onHandler});
}

std::optional<double> GameDownloads::ProgressOf(const Game& game) const {
  const auto found = m_downloads.find(game);
  // A download at 0 is not the same as none: the tile shows the first as running.
  return found == m_downloads.end() ? std::nullopt : std::optional(found->second);
}

void GameDownloads::OnDownloadHandler(const Game& game, const AssetsContentManagerHandler& handler) {
  switch (handler.Notification) {
    case HandlerNotification::Started:
      TrackActionTrigger(*game, GAME_OR_MACHINE_DOWNLOAD_START_ACTION_NAME, TriggerType::User);
      return Get<shell::SoundService>().Play(ClipType::DOWNLOAD_START);
    case HandlerNotification::Progress:
      m_downloads[game] = handler.P;
      return OnNotice({game, HandlerNotification::Progress});
    case HandlerNotification::Completed:
      return OnDownloadCompleted(game);
    case HandlerNotification::Error:
      return OnDownloadError(game);
    case HandlerNotification::TotalSize:
      return;
  }
}

void GameDownloads::OnDownloadCompleted(const Game& game) {
  m_downloads.erase(game);
  TrackActionTrigger(*game, GAME_OR_MACHINE_DOWNLOAD_END_ACTION_NAME, TriggerType::Automatic);
  auto& tracker = Get<DownloadsTracker>();
  tracker.UpdateDownloads(false);
  // Asked after the count has gone down, as a count above 0 means no. Asked once and kept, since
  // CanPlay also clears the mark of several downloads. With two under way the first end leaves 1
  // and gets no; the second leaves 0, gets no because of the mark, and clears it for the next
  // download.
  const bool canPlay = tracker.CanPlay();
  Get<core::UiBus>().Send(OnGameDownloaded{game});
  Get<shell::SoundService>().Play(ClipType::DOWNLOAD_FINISHED);
  OnNotice({game, HandlerNotification::Completed, canPlay});
}

// The tracker still counts it: after a failure nothing opens by itself until the lobby is shown anew.
void GameDownloads::OnDownloadError(const Game& game) {
  m_downloads.erase(game);
  QStringList removed;
  for (const auto& bundle : game->bundles) removed << QString::fromStdString(bundle);
  qWarning("DownloadableComponent: download error, removed bundles '%s'.", qUtf8Printable(removed.join(", ")));
  Get<shell::SoundService>().Play(ClipType::ERROR);
  OnNotice({game, HandlerNotification::Error});
}

void GameDownloads::Remove(const Game& game) {
  // Goes through the game's own bundles; those of its lobbyDependency are not touched.
  for (const auto& bundle : game->bundles) Get<content::AssetsContentManager>().Del(bundle);
  Get<core::UiBus>().Send(OnGameDeleted{game});
}

}  // namespace portal
