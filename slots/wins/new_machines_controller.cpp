#include "slots/wins/new_machines_controller.h"

#include <algorithm>

#include "content/game_utils.h"
#include "core/event_bus.h"
#include "engine/key_fence.h"
#include "portal/lobby/game_loader_and_opener.h"
#include "portal/lobby/neighbours.h"
#include "shell/popup/news.h"
#include "shell/sound/sound_service.h"
#include "slots/lobby/lobby_list.h"
#include "slots/machine/slots_machine_controller.h"
#include "slots/platform/account.h"
#include "slots/platform/slots_floor.h"

namespace slots {

using content::AssetsContentManager;

void NewMachinesController::Awake() {
  Get<core::UiBus>().On<portal::OnMachineUnlocked>(this, [this](const portal::OnMachineUnlocked& event) {
    const auto& games = Get<Account>().Lobby().Games;
    const auto game = std::ranges::find(games, std::atoi(event.id.c_str()), &login::SlotsGame::GameId);
    if (game == games.end() || ClosedMachines().contains(game->GameId)) return;
    m_waiting.push_back(*game);
    if (!m_isShowing) ShowAll();
  });
  On("BTN_PlayNew", [this] { Play(); });
  On("BTN_CloseNew", [this] { m_isClosed = true; });
}

engine::Routine NewMachinesController::ShowAll() {
  m_isShowing = true;
  for (; !m_waiting.empty(); m_waiting.pop_front()) {
    // The round goes on, and with it what the level brings.
    co_await engine::Until([this] { return m_hasRoom && engine::App::Current().Get<shell::News>().HaveRoom(); });
    Show();
    co_await engine::Until(
        [&] { return m_isClosed || (m_progress < 0 && (!m_hasRoom || engine::Loop::Current().PlayTime() >= m_end)); });
    Set(m_isShown, false);
    co_await engine::Seconds(SecondsOfSlide);
  }
  m_isShowing = false;
}

void NewMachinesController::Show() {
  const auto& game = m_waiting.front();
  m_isClosed = false;
  m_progress = -1;
  m_end = engine::Loop::Current().PlayTime() + SecondsShown;
  m_title = QString::fromStdString(game.Name);
  m_picture = QString::fromStdString(ThumbnailOf(game.GameId, "NewStyle/Small"));
  m_bundle = Get<content::GameUtils>().MachineBundle(game.Name);
  m_isRemote = !m_bundle.empty() && !Get<AssetsContentManager>().IsFileAvailable(m_bundle);
  m_size = 0;
  if (m_isRemote)
    Get<AssetsContentManager>().GetFileSize(m_bundle, content::AssetSizeFormat::Mb,
                                            {this, [this](const engine::Result<int64_t>& size) {
                                               if (size) Set(m_size, int(size.Data));
                                             }});
  Set(m_isShown, true);
}

void NewMachinesController::Play() {
  if (!m_isShown || m_progress >= 0) return;
  const int gameId = m_waiting.front().GameId;
  if (!m_isRemote) return Get<SlotsFloor>().GoTo(gameId);
  Get<shell::SoundService>().Play(shell::ClipType::DOWNLOAD_START);
  Set(m_progress, 0.0);
  const auto onHandler = [this, gameId](const content::AssetsContentManagerHandler& handler) {
    if (handler.Notification == content::HandlerNotification::Progress && IsWanted(gameId))
      Set(m_progress, handler.P / 100);
    if (handler.Notification != content::HandlerNotification::Completed) return;
    Get<shell::SoundService>().Play(shell::ClipType::DOWNLOAD_FINISHED);
    GoTo(gameId);
  };
  const auto onError = [this, gameId](content::AssetsContentError error) {
    if (IsWanted(gameId)) Set(m_progress, -1.0);
    error == content::AssetsContentError::NotEnoughSpace ? portal::GameLoaderAndOpener::TellNoSpace()
                                                         : portal::GameLoaderAndOpener::TellFailed();
  };
  Get<AssetsContentManager>().GetAsync({m_bundle}, {this, onHandler, onError});
}

// Whoever has closed the card wants its machine later.
bool NewMachinesController::IsWanted(int gameId) const {
  return m_isShown && !m_isClosed && m_waiting.front().GameId == gameId;
}

bool NewMachinesController::IsSeen() const { return Get<engine::KeyFences>().LetSee(*this); }

// After the round that is played, and all its free spins. Not behind a window: its player finds the card again.
engine::Routine NewMachinesController::GoTo(int gameId) {
  auto* game = engine::Scenes::FindIn<SlotsMachineController>(InScene());
  if (IsWanted(gameId) && IsSeen()) {
    if (game) game->Machine().StopAuto();
    co_await engine::Until([&] { return !game || !game->Machine().IsPlaying() || !IsWanted(gameId); });
    if (IsWanted(gameId) && IsSeen()) co_return Get<SlotsFloor>().GoTo(gameId);
  }
  co_await engine::When([&] { return !IsWanted(gameId) || IsSeen(); });
  if (!IsWanted(gameId)) co_return;
  m_isRemote = false;
  m_end = engine::Loop::Current().PlayTime() + SecondsShown;
  Set(m_progress, -1.0);
}

}  // namespace slots
