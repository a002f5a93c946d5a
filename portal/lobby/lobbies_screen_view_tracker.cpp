#include "portal/lobby/lobbies_screen_view_tracker.h"

#include <QtCore/QDebug>
#include <QtCore/QString>
#include <algorithm>

#include "core/event_bus.h"
#include "engine/scenes.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_controller.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/slots_action_triggerer.h"

namespace portal {

using content::AssetsContentGame;
using content::ContentGame;
using telemetry::SlotsActionTriggerer;
using telemetry::TrackingEvents;
using telemetry::TriggerType;

namespace {

constexpr const char* LOBBY_ACTION_NAME = "app.lobby";
constexpr const char* BAZAAR_LOBBY_ACTION_NAME = "game.bazar.lobby";
constexpr const char* BINGO_LOBBY_ACTION_NAME = "game.bingo.lobby";
constexpr const char* BLACKJACK_LOBBY_ACTION_NAME = "game.blackjack.lobby";
constexpr const char* SLOTS_LOBBY_ACTION_NAME = "game.slots.lobby";
constexpr const char* VIDEOBINGO_LOBBY_ACTION_NAME = "game.videobingo.lobby";
constexpr const char* OTHERGAMES_LOBBY_ACTION_NAME = "game.other_games.lobby";

void Track(const std::string& action, TriggerType type = TriggerType::User) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(action, type);
}

const char* ActionOf(liveops_api::GameType lobby) {
  switch (lobby) {
    case liveops_api::GAME_TYPE_SLOTS:
      return SLOTS_LOBBY_ACTION_NAME;
    case liveops_api::GAME_TYPE_VIDEO_BINGO:
      return VIDEOBINGO_LOBBY_ACTION_NAME;
    case liveops_api::GAME_TYPE_OTHERS:
      return OTHERGAMES_LOBBY_ACTION_NAME;
    default:
      return nullptr;
  }
}

void TrackOpened(const ContentGame& game) {
  switch (game.content) {
    case AssetsContentGame::Slots: {
      auto& slots = engine::App::Current().Get<SlotsActionTriggerer>();
      const auto& id = game.openGame->game().internal_id();
      slots.SetSlotOpened(id);
      return Track("game.slots." + slots.GetSlotsMachineName(id) + ".machine.open");
    }
    case AssetsContentGame::VideoBingos:
      return Track("game.videobingo." +
                   QString::fromStdString(game.internalId).toLower().replace(u' ', u'_').toStdString() +
                   ".machine.open");
    case AssetsContentGame::Bingo:
      return Track(BINGO_LOBBY_ACTION_NAME);
    case AssetsContentGame::Bazaar:
      return Track(BAZAAR_LOBBY_ACTION_NAME);
    case AssetsContentGame::BlackJack:
      return Track(BLACKJACK_LOBBY_ACTION_NAME);
    case AssetsContentGame::Offers:
    case AssetsContentGame::Lobby:
    case AssetsContentGame::None:
    case AssetsContentGame::Buraco:
      return;
    default:  // a table game tracks itself, from its own lobby on
      qWarning("LobbiesScreenViewTracker: %s not implemented", content::NameOf(game.content).data());
  }
}

void TrackClosed(const ContentGame* game) {
  const auto* lobby = TheLobbyController::Instance();
  if (!lobby || !lobby->CurrentLobby() || !game)
    Track(LOBBY_ACTION_NAME);
  else if (game->content == AssetsContentGame::Slots)
    Track(SLOTS_LOBBY_ACTION_NAME);
  else
    Track(game->content == AssetsContentGame::VideoBingos ? VIDEOBINGO_LOBBY_ACTION_NAME
                                                          : OTHERGAMES_LOBBY_ACTION_NAME);
  engine::App::Current().Get<SlotsActionTriggerer>().SetSlotOpened({});
}

bool IsGameScene(const std::string& name) {
  const auto lower = QString::fromStdString(name).toLower();
  return lower.contains(u"bingo") || lower.contains(u"slots") || lower.contains(u"bazaar") ||
         lower.contains(u"blackjack") || lower.contains(u"videobingo");
}

}  // namespace

void LobbiesScreenViewTracker::Awake() {
  Track(LOBBY_ACTION_NAME, TriggerType::Automatic);
  auto& bus = Get<core::UiBus>();
  bus.On<OnCustomLobbyOpenedEvent>(this, [](const auto& opened) {
    if (const char* action = ActionOf(opened.Lobby->game_type())) Track(action);
  });
  bus.On<OnCustomLobbyClosedEvent>(this, [](const auto&) { Track(LOBBY_ACTION_NAME); });
  bus.On<OnGameOpened>(this, [](const auto& opened) { TrackOpened(*opened.ContentGame); });
  bus.On<OnGameClosed>(this, [](const auto& closed) { TrackClosed(closed.ContentGame.get()); });
  bus.On<OnGameReady>(this, [this](const auto&) { m_isGameLoading = false; });

  auto& scenes = Get<engine::Scenes>();
  scenes.OnLoaded(this, [this](const engine::Scene& scene) { OnSceneLoaded(scene.Name()); });
  scenes.OnUnloaded(this, [this](const std::string& scene) { OnSceneUnloaded(scene); });
}

void LobbiesScreenViewTracker::OnSceneLoaded(const std::string& scene) {
  auto& tracking = Get<telemetry::TrackingService>();
  tracking.TrackEvent(TrackingEvents::screen_loaded, {{"screen_name", scene}});
  if (IsGameScene(scene)) m_isGameLoading = true;
  if (!m_isGameLoading) return;
  const auto loaded = Get<engine::Scenes>().Loaded();
  const auto isSame = [&](const engine::Scene* one) { return one->Name() == scene; };
  if (std::count_if(loaded.begin(), loaded.end(), isSame) > 1)
    tracking.TrackEvent(TrackingEvents::corvane_scene_duplicated, {{"duplicated_scene", scene}});
}

void LobbiesScreenViewTracker::OnSceneUnloaded(const std::string& scene) {
  Get<telemetry::TrackingService>().TrackEvent(TrackingEvents::screen_unloaded, {{"screen_name", scene}});
  if (IsGameScene(scene)) m_isGameLoading = false;
}

}  // namespace portal
