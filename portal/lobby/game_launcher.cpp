#include "portal/lobby/game_launcher.h"

#include <QtCore/QDebug>

#include "content/asset_bundle_manager.h"
#include "content/assets_content_manager.h"
#include "content/game_utils.h"
#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "engine/sequence.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "portal/lobby/game_loader_and_opener.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/liveops/liveops_popup_helper.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_provider.h"
#include "portal/tiles/downloads_tracker.h"
#include "profile/user_session_data.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace portal {

using content::AssetsContentManager;
using content::ContentGame;
using content::ContentGameConfig;
using shell::MobileLocalization;
using shell::LoadingScreenEvents::OnShowLoadingScreen;

namespace {

constexpr double LongestCurtainFall = 2;  // a curtain that isn't there keeps no game closed
constexpr double SecondsBeforeCurtainRise = 0.3;
constexpr double SecondsBeforeLobbyGoes = 0.5;  // after the game's scene has come

std::vector<std::string> AllBundles(const ContentGame& game) {
  auto bundles = game.lobbyDependency ? game.lobbyDependency->bundles : std::vector<std::string>();
  bundles.insert(bundles.end(), game.bundles.begin(), game.bundles.end());
  return bundles;
}

bool HasGender() {
  return engine::App::Current().Get<profile::UserSessionData>().Gender != profile::UserGender::Invalid;
}

}  // namespace

void GameLauncher::Awake() {
  m_liveopsControllerOpenGame = ClientLiveopsController("OnOpenGame");
  Get<engine::Scenes>().OnLoaded(this, [this](engine::Scene& scene) { OnSceneLoaded(scene); });
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnGameReady>(this, [this](const auto& ready) { OnGameReady(ready.GameId); });
  bus.On<OnGenderPopUpClosed>(this, [this](const auto&) {
    const auto from = std::exchange(m_bazaarFrom, std::nullopt);
    if (from && HasGender() && m_currentGame == *from)
      OpenGame(OperationToOpen(liveops_api::GAME_TYPE_BAZAAR, {})->open_game());
  });
}

bool GameLauncher::IsAlreadyOpen(const liveops_api::Game& game) const {
  return m_currentGame && m_currentGame->game().game_type() == game.game_type() &&
         m_currentGame->game().internal_id() == game.internal_id();
}

bool GameLauncher::IsMultiplayerGame() const {
  const auto type = m_currentGame ? m_currentGame->game().game_type() : liveops_api::GAME_TYPE_INVALID;
  return type == liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM || type == liveops_api::GAME_TYPE_ROULETTE;
}

bool GameLauncher::IsBuilt(const ContentGame& game) {
  auto& app = engine::App::Current();
  if (!app.Get<engine::Scenes>().Knows(game.scene_name)) return false;
  const auto* tables = app.Find<ITableGames>();
  return game.scene_name != core::SceneUtils::LobbiesScene || (tables && tables->Has(game.gameType));
}

bool GameLauncher::CanOpen(const liveops_api::OpenGame& openGame) {
  auto& app = engine::App::Current();
  const auto game = app.Get<ContentGameConfig>().ConfigureAndGetContentGame(openGame);
  return game && IsBuilt(*game) && !app.Get<TheLobbyProvider>().IsClosed(openGame.game());
}

bool GameLauncher::IsGameInstalled(const liveops_api::OpenGame& openGame) {
  const auto game = engine::App::Current().Get<ContentGameConfig>().ConfigureAndGetContentGame(openGame);
  if (!game) return false;
  const bool needsNothing = game->content == content::AssetsContentGame::None || !game->lobbyDependency ||
                            game->lobbyDependency->bundles.empty() || game->bundles.empty();
  return needsNothing || engine::App::Current().Get<AssetsContentManager>().AreFilesAvailable(game->bundles);
}

void GameLauncher::OpenGame(liveops_api::OpenGame openGame) {
  if (m_isLoading || IsAlreadyOpen(openGame.game())) return;
  if (m_isClosing) {
    m_next = std::make_shared<liveops_api::OpenGame>(openGame);
    return;
  }
  auto game = Get<ContentGameConfig>().ConfigureAndGetContentGame(openGame);
  if (!CanOpen(openGame)) return TellWhyNot(openGame.game(), game != nullptr);
  if (!CheckBundlesUpdated(*game) || !CheckBazaarGenderFilled(game->gameType)) return;
  if (m_currentGame) {  // it makes room first
    m_next = std::make_shared<liveops_api::OpenGame>(openGame);
    return CloseCurrentGame();
  }

  Get<core::UiBus>().Send(OnGameOpened{openGame.game(), game});
  m_isLoading = true;
  m_currentContent = game;
  m_currentGame = game->openGame;
  m_launch = LoadLevel(std::move(game));
  CheckOpenGameDecisionPoint();
}

void GameLauncher::TellWhyNot(const liveops_api::Game& game, bool isKnown) const {
  const bool isShop = game.game_type() == liveops_api::GAME_TYPE_BAZAAR;  // it has no tables
  const char* soon = isShop ? "NOT_OPEN_YET" : "LOBBY_GAME_SOON";
  shell::Ask({.title = isKnown ? NameOf(game) : "POPUP_ERROR_TITLE",
              .description = isKnown ? soon : "LOBBY_GAME_UNKNOWN",
              .success = "ACCEPT"});
}

// Whoever opens a game through the loader never comes to see this.
bool GameLauncher::CheckBundlesUpdated(const ContentGame& game) {
  if (Get<AssetsContentManager>().AreFilesAvailable(game.bundles)) return true;
  const bool isOfFamily = game.lobbyDependency && !game.lobbyDependency->bundles.empty();
  const auto content = isOfFamily ? game.lobbyDependency->content : game.content;
  if (isOfFamily && content == content::AssetsContentGame::Slots) return false;  // their own lobby asks for it
  const auto download = [this, openGame = game.openGame] {
    const auto& wanted = openGame->game();
    Get<OperationsConsumer>().ConsumeOperation(OperationToOpen(wanted.game_type(), wanted.internal_id()));
  };
  shell::Ask({.title = "INFO",
              .description = MobileLocalization::Get("DEPENDENCY_KEY", NameOf(game.openGame->game())),
              .decline = "CANCEL",
              .success = "DOWNLOAD",
              .prefersDecline = true,
              .SuccessAction = {this, download}});
  return false;
}

bool GameLauncher::CheckBazaarGenderFilled(liveops_api::GameType type) {
  if (type != liveops_api::GAME_TYPE_BAZAAR || HasGender()) return true;
  auto& navigation = Get<core::INavigationService>();
  qInfo("[TheLobbyControler.ChoseGenderBeforeBazaar] Current scene loaded: %s",
        navigation.CurrentScene().SceneName.c_str());
  if (navigation.SceneExists(core::SceneUtils::ChooseGenderScene)) return false;
  m_bazaarFrom = m_currentGame;
  navigation.LoadScene(core::SceneUtils::ChooseGenderScene);
  Get<DownloadsTracker>().OpenedNewWindow = true;
  return false;
}

void GameLauncher::CheckOpenGameDecisionPoint() const {
  if (!m_liveopsControllerOpenGame.Point()) return;
  for (const auto& operation : m_liveopsControllerOpenGame.Point()->Operations())
    if (operation->Operation->has_show_popup()) Get<LiveopsPopupHelper>().ShowPopup(operation->Operation, {});
}

engine::Motion GameLauncher::FadeInContent(std::function<void()> then) {
  m_contentFade.Finish();  // whoever waits for it goes on
  Set(m_contentAlpha, 0.0);
  m_contentFade = engine::Tween(
                      CONTENT_FADE_DURATION, 0.0, 1.0, [this](double alpha) { Set(m_contentAlpha, alpha); },
                      engine::Ease::InOutCubic)
                      .OnComplete([then = std::move(then)] {
                        if (then) then();
                      })
                      .Start(this);
  return m_contentFade;
}

engine::Routine GameLauncher::LoadLevel(std::shared_ptr<ContentGame> game) {
  auto& bus = Get<core::UiBus>();
  const double alpha = m_contentAlpha;
  m_contentFade.Finish();
  Set(m_contentAlpha, alpha);
  co_await engine::Tween(
      CONTENT_FADE_DURATION, alpha, 0.0, [this](double alpha) { Set(m_contentAlpha, alpha); },
      engine::Ease::InOutCubic);

  m_isCurtainDown = false;
  const double latest = engine::Loop::Current().RealTime() + LongestCurtainFall;
  bus.Send(OnShowLoadingScreen{true, {this, [this] { m_isCurtainDown = true; }}});
  co_await engine::Until([this, latest] { return m_isCurtainDown || engine::Loop::Current().RealTime() >= latest; });
  Set(m_takesTouches, false);
  Get<DownloadsTracker>().GameOpened = true;
  HandOver(*game);

  for (const auto& bundle : AllBundles(*game)) {
    qInfo("[TheLobbyController.RegisterGameBundle] Start register bundle '%s'", bundle.c_str());
    const auto registered = co_await engine::Ask(&AssetsContentManager::RegisterBundleAsync, bundle);
    if (registered) continue;
    qInfo("[TheLobbyController.RegisterGameBundle] Error Register Bundle '%s'", bundle.c_str());
    co_return TellBroken();
  }
  co_await engine::EndOfFrame();
  qInfo("[TheLobbyController.RegisterGameBundle] FINISH REGISTERING BUNDLES");

  bool hasCome = false;
  if (game->hyperbundle && !game->bundles.empty()) {
    const auto level = Get<content::AssetBundleManager>().LoadLevelAsync(game->bundles.front(), game->scene_name, true);
    co_await level;
    hasCome = level.Error().empty();
  } else {
    hasCome = co_await Get<core::INavigationService>().LoadScene(game->scene_name) != nullptr;
  }
  if (!hasCome) co_return TellBroken();
  qInfo("[TheLobbyController.OpenGame] Scene %s loaded", game->scene_name.c_str());
  co_await engine::Seconds(SecondsBeforeCurtainRise);
  bus.Send(OnShowLoadingScreen{false});
}

// A bundle or the scene itself did not come. The player closes this, and has the lobby again.
void GameLauncher::TellBroken() {
  shell::Ask({.title = "POPUP_ERROR_TITLE",
              .description = "ERROR_LOAD_BUNDLE",
              .success = "CLOSE",
              .SuccessAction = {this, [this] { ReloadMainLobby(); }}});
}

// What the game finds when it wakes, and who is told that the player is there.
void GameLauncher::HandOver(const ContentGame& game) const {
  const auto& opened = game.openGame->game();
  auto& handover = Get<GameHandover>();
  if (opened.game_type() == liveops_api::GAME_TYPE_VIDEO_BINGO) {
    handover.LoadingMachineName = opened.internal_id();
    handover.LoadingBundleName = game.bundles.empty() ? std::string() : game.bundles.front();
  } else if (opened.game_type() == liveops_api::GAME_TYPE_SLOTS) {
    if (const auto machine = NumberIn(opened.internal_id())) Get<content::GameUtils>().AutoLoadMachineID = *machine;
  } else {
    handover.OpenedGameData = opened;
  }
  Get<core::F7nBus>().Send(OnPresenceGameOpened{opened});
  if (opened.game_type() != liveops_api::GAME_TYPE_BAZAAR)
    Get<profile::UserSessionData>().SetGamePlayed(TypeName(opened.game_type()), opened.internal_id(), true);
}

void GameLauncher::OnSceneLoaded(const engine::Scene& scene) {
  if (!m_currentContent || scene.Name() != m_currentContent->scene_name) return;
  m_backgroundFade = engine::Sequence()
                         .Wait(SecondsBeforeLobbyGoes)
                         .Append(engine::Tween(CONTENT_FADE_DURATION, m_backgroundAlpha, 0.0,
                                               [this](double alpha) { Set(m_backgroundAlpha, alpha); }))
                         .OnComplete([this] {
                           m_isLoading = false;
                           Set(m_isCanvasOn, false);
                           Set(m_takesTouches, false);
                         })
                         .Start(this);
}

void GameLauncher::OnGameReady(const std::string& gameId) {
  m_isLoading = false;
  if (!m_currentGame) return;
  // The slots' lobby is not yet the machine that is being waited for.
  if (m_currentGame->game().game_type() == liveops_api::GAME_TYPE_SLOTS && gameId == GameIds::Slots) return;
  Get<telemetry::ElapsedTimeTrackingService>().FinishElapsedTime(
      Get<content::GameUtils>().GetGameNameByOpenGame(*m_currentGame));
}

void GameLauncher::TellClosed() const {
  Get<core::UiBus>().Send(OnGameClosed{m_currentGame ? m_currentGame->game() : liveops_api::Game(), m_currentContent});
}

void GameLauncher::CloseCurrentGame(std::function<void()> afterClose) {
  auto& bus = Get<core::UiBus>();
  bus.Send(OnHUDProfileVisibility{.alwaysVisible = false});
  bus.Send(OnHideHUD{.hide = false});
  if (!m_currentGame) return;
  TellClosed();
  TearDown(BringBack(), std::move(afterClose));
}

void GameLauncher::ReloadMainLobby() {
  if (!m_currentContent) return;  // closed meanwhile
  auto& bus = Get<core::UiBus>();
  bus.Send(OnHUDProfileVisibility{.alwaysVisible = false});
  bus.Send(OnHideHUD{.hide = false});
  TellClosed();
  bus.Send(OnLobbyInitialized());
  TearDown(BringBack(), {});
}

std::shared_ptr<ContentGame> GameLauncher::BringBack() {
  Get<core::UiBus>().Send(OnShowLoadingScreen{false});
  m_launch.Stop();
  m_isLoading = false;
  m_currentGame = nullptr;
  m_backgroundFade.Stop();
  Set(m_isCanvasOn, true);
  Set(m_takesTouches, true);
  OnReturned();
  return std::exchange(m_currentContent, nullptr);
}

engine::Routine GameLauncher::TearDown(std::shared_ptr<ContentGame> game, std::function<void()> afterClose) {
  m_isClosing = true;
  auto& scenes = Get<engine::Scenes>();
  const auto& scene = game->scene_name;
  if (auto* open = scenes.Named(scene))
    scenes.Spawn("Hold", *open);  // it is still seen, but takes no more touches
  else
    scenes.Unload(scene);  // it would begin without having heard that it is closed
  co_await engine::Tween(CONTENT_FADE_DURATION, m_backgroundAlpha, 1.0,
                         [this](double alpha) { Set(m_backgroundAlpha, alpha); });
  co_await engine::Until([&] { return !scenes.IsLoading(scene); });  // it goes as soon as it has come
  const auto unloading = Get<core::INavigationService>().UnloadScene(game->scene_name);
  if (unloading) co_await *unloading;
  // A game says so itself, but not one that was left before it was ready.
  Get<core::UiBus>().Send(OnGameExited{.GameId = game->internalId});
  for (const auto& bundle : AllBundles(*game)) Get<AssetsContentManager>().UnregisterBundle(bundle);
  scenes.Qml().collectGarbage();
  Get<DownloadsTracker>().ResetTracker();
  FadeInContent();
  Get<TrueBalance>().Follow();  // a round may have been left, or another device have played
  m_isClosing = false;
  const auto next = std::exchange(m_next, nullptr);
  if (afterClose) afterClose();  // also from a table, which has taken the place of the game's lobby
  if (next) OpenGame(*next);
}

}  // namespace portal
