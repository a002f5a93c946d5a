#include "portal/lobby/the_lobby_director.h"

#include "content/tutorial_controller.h"
#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/storage/date_text.h"
#include "core/storage/player_pref_service.h"
#include "engine/key_fence.h"
#include "engine/program_file.h"
#include "engine/system.h"
#include "liveops/live_ops_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/hud/not_open_yet.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/super_daily_bonus.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/rewards/calendar/progressive_daily_bonus_controller.h"
#include "portal/rewards/daily_gifts.h"
#include "portal/rewards/guest/sign_up_reward.h"
#include "portal/tiles/downloads_tracker.h"
#include "shell/popup/news.h"
#include "shell/popup/popup_events.h"
#include "shell/scene_management.h"
#include "shell/sound/sound_service.h"
#include "telemetry/deeplinks/deep_link_manager.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace portal {

using core::PlayerPrefService;
using core::SceneUtils;
using telemetry::DeepLink;
namespace DeepLinkEvents = telemetry::DeepLinkEvents;
using shell::BlockingScreenEvents::OnShowBlockScreen;

namespace {

constexpr const char* FTUE_SELECT_FIRST_GAME = "FTUE_SELECT_FIRST_GAME";
constexpr const char* FIRST_SESSION_20_MINUTES = "first_session_20_minutes";
constexpr std::chrono::minutes LongSession(20);
constexpr double SecondsUntilSeen = 0.5;
constexpr double SecondsBeforePopups = 2;  // the player sees first where they are

// Never where a finger is about to touch something else.
const shell::News::Manner ByItself{.Untouched = 1, .When = TheLobbyController::IsAtHome};

auto DayOf(engine::Loop::Wall moment) { return std::chrono::floor<std::chrono::days>(moment); }

}  // namespace

TheLobbyDirector* TheLobbyDirector::Instance() {
  return engine::App::Current().Get<engine::Scenes>().FindComponent<TheLobbyDirector>();
}

void TheLobbyDirector::Awake() {
  m_controller = engine::Scenes::FindIn<TheLobbyController>(InScene());
  m_onLobbyLiveopsController = ClientLiveopsController(LIVEOPS_ON_LOBBY);

  auto& bus = Get<core::UiBus>();
  bus.On<DeepLinkEvents::OnProcessDeepLink>(this, [this](const auto& event) { ProcessDeepLink(event.Link); });
  bus.On<OnGameOpened>(this, [this](const auto&) { PauseShowLiveOpsPopups(); });
  bus.On<OnGameClosed>(this, [this](const auto&) { GoOnWithPopups(); });
  bus.On<OnDailyBonusCollected>(this, [this](const auto& collected) {
    if (collected.WelcomeBonus) ShowSelectFirstGame();
  });
  bus.On<OnLobbyInitialized>(this, [this](const auto&) { ForgetTheWayHere(); });
  bus.On<OnProgressiveDailyBonusCollected>(this, [this](const auto&) { CheckShowSuperDailyBonus(); });
  bus.On<RegisterUser>(this, [](const auto&) { OpenScene(SceneUtils::RewardAdScene); });
  bus.On<OnIAPRewardCollected>(this, [this](const auto&) { OnPurchaseCollected(); });
  bus.On<OnIAPResult>(this, [this, &bus](const OnIAPResult& result) {
    if (result.success && LeadsOnAfterPurchase()) PauseShowLiveOpsPopups();  // until the reward has been seen
    bus.Send(OnShowBlockScreen{});
  });
  bus.On<OnIAPProcessCancelled>(this, [&bus](const auto&) { bus.Send(OnShowBlockScreen{}); });

  Get<engine::Scenes>().OnUnloaded(this, [this](const std::string& scene) {
    if (scene == SceneUtils::DailyBonusScene && !ShowCalendar()) CheckShowSuperDailyBonus();
    if (scene == SceneUtils::OfferDialogScene) ShowPopups();
  });
  // A link or an offer can lead to a game that doesn't open.
  Get<shell::SceneManagement>().AllModulesClosedAction(this, [this](const auto&) {
    if (!m_controller->IsLoading() && !m_controller->CurrentGame()) GoOnWithPopups();
  });
  Get<DailyGifts>().OnRenewed.Add(this, [this] {
    m_hasShownBonus = false;
    ShowPopups();
  });
  bus.On<OnSocialPanelChatStateChange>(this, [this](const auto& chat) { m_isChatOut = chat.ChatVisible; });
  const auto& fences = Get<engine::KeyFences>();  // which hear the key first: one that comes by it isn't meant
  Get<engine::System>().OnBackPressed(this, [this, &bus, &fences] {
    // A popup hears the key by itself, and so does a sheet or panel.
    const auto* fence = fences.Holding();
    if ((fence && fence->HearsBack()) || !Get<OperationsConsumer>().IsClear()) return;
    m_isChatOut ? bus.Send(OnChatStateNeedsChange()) : bus.Send(OnHomeClicked());
  });
  engine::App::Current().AtQuit(this, [this] { EndToMeasure(); });
  Get<SignUpReward>();
  BeginToMeasure();
}

void TheLobbyDirector::Initialize() {
  Get<shell::SoundService>().Play(shell::ClipType::WELCOME);
  m_controller->ShowMainLobby();
  Get<DownloadsTracker>().ResetTracker();
  m_controller->TakeTouches();
  Get<telemetry::ElapsedTimeTrackingService>().FinishElapsedTime("login");

  const bool hasLink = Get<telemetry::DeepLinkManager>().LaunchCurrentDeepLink();
  qWarning("[TheLobbyDirector]: Launch Deep Link = %s", hasLink ? "True" : "False");
  if (hasLink) {
    auto& preferences = Get<PlayerPrefService>();
    preferences.SetInt(FTUE_SELECT_FIRST_GAME, 0);
    preferences.Save();
  }
  qWarning("[TheLobbyDirector]: OnLobbyInitialized launched!!");
  Get<core::UiBus>().Send(OnLobbyInitialized());
  ShowPopups();
}

// Most of what a start or a game needs, the lobby doesn't.
engine::Routine TheLobbyDirector::ForgetTheWayHere() {
  co_await engine::Seconds(SecondsUntilSeen);
  engine::ForgetProgramFile();
}

// Runs them from where they stopped, once the player has the lobby before them; whoever pauses them ends this.
engine::Routine TheLobbyDirector::ShowPopups() {
  const int turn = ++m_popupsTurn;
  co_await engine::Seconds(SecondsBeforePopups);
  co_await engine::Until([this] { return Get<OperationsConsumer>().IsCalm(); });
  if (m_pausedShowingLiveops || turn != m_popupsTurn) co_return;
  if (std::exchange(m_hasBought, false)) co_return AskForRating();
  if (const auto& queue = m_onLobbyLiveopsController.Point()) {
    queue->ResumeOperations();
    queue->GetNotShownOperationsCount();  // what was passed over may be due by now
  }
  m_onLobbyLiveopsController.RunOperations({this, [this] { ShowBonusOfTheDay(); }});
}

void TheLobbyDirector::PauseShowLiveOpsPopups() {
  m_onLobbyLiveopsController.PauseOperations();
  m_pausedShowingLiveops = true;
}

void TheLobbyDirector::GoOnWithPopups() {
  if (std::exchange(m_pausedShowingLiveops, false)) ShowPopups();
}

void TheLobbyDirector::ProcessDeepLink(const DeepLink& link) {
  if (!link.IsValid()) return;
  if (link.Type() == DeepLink::DeepLinkType::Open) OpenView(link.Level1(), link.Level2());
  if (link.Type() == DeepLink::DeepLinkType::Play) PlayGame(link.Level1(), link.Level2());
  Get<core::UiBus>().Send(DeepLinkEvents::OnConsume());
}

void TheLobbyDirector::OpenView(const std::string& section, const std::string& gameType) {
  if (section != DeepLink::KEY_HOME_LOBBY) return;
  const auto type = TypeNamed(gameType);
  const auto lobby = Get<liveops::LiveOpsService>().GetCustomLobby(type);
  if (type == liveops_api::GAME_TYPE_INVALID || !lobby)
    return qWarning("[TheLobbyDirector]: Trying to Open View %s. Sure it is well written ??", gameType.c_str());
  auto& preferences = Get<PlayerPrefService>();
  if (type == liveops_api::GAME_TYPE_SLOTS) preferences.SetInt("SlotsOpened", 1);
  if (type == liveops_api::GAME_TYPE_VIDEO_BINGO) preferences.SetInt("VideoBingoOpened", 1);
  preferences.Save();
  auto operation = std::make_shared<liveops_api::Operation>();
  *operation->mutable_show_lobby()->mutable_custom_lobby() = *lobby;
  m_controller->GoToCustomLobby(operation);
}

void TheLobbyDirector::PlayGame(const std::string& gameType, const std::string& internalId) {
  if (gameType.empty() || internalId.empty())
    return qWarning(
        "[TheLobbyDirector]: ERROR !! Pssst!! Something went wrong playing game from deeplink. {gameType: %s, "
        "internalId: %s}",
        gameType.c_str(), internalId.c_str());
  Get<OperationsConsumer>().OpenBehindLoadingScreen(OperationToOpen(TypeNamed(gameType), internalId));
}

bool TheLobbyDirector::LeadsOnAfterPurchase() {
  return TheLobbyController::IsAtHome() && !engine::App::Current().Get<ShopVisit>().IsFromOfferButton;
}

void TheLobbyDirector::OnPurchaseCollected() {
  if (!LeadsOnAfterPurchase()) return;
  m_hasBought = true;
  ShowPopups();
}

void TheLobbyDirector::AskForRating() {
  Get<core::UiBus>().Send(
      shell::PopupEvents::OnShowRateAppPopup{.decissionPoint = shell::RateUpDecissionPoints::AfterPayment,
                                             .ratedUp = {this, [this] { AfterRating(); }},
                                             .isAvaliableCallback = {this, [this](bool isAvailable) {
                                                                       if (!isAvailable) AfterRating();
                                                                     }}});
}

void TheLobbyDirector::AfterRating() {
  const ClientLiveopsController afterPayment(LIVEOPS_AFTER_PAYMENT);
  afterPayment.CheckResetShownOperations();
  afterPayment.RunOperations({this, [this] { ShowPopups(); }});
}

// The wheel and then the calendar, once a sign-in: what live-ops said then still stands after the prize was collected.
void TheLobbyDirector::ShowBonusOfTheDay() {
  if (m_pausedShowingLiveops || std::exchange(m_hasShownBonus, true)) return;
  if (Get<liveops::LiveOpsService>().GetBonusData())
    Get<shell::News>().Show(this, SceneUtils::DailyBonusScene, {}, ByItself);
  else
    ShowCalendar();
}

// False if there is nothing to collect.
bool TheLobbyDirector::ShowCalendar() {
  const auto& liveops = Get<liveops::LiveOpsService>();
  const auto calendar = liveops.GetProgressiveBonusData();
  const auto* button = calendar ? calendar->CollectButton.get() : nullptr;
  if (!button || !liveops.CountdownOf(button->behaviour().recurrent_timer()).IsOver()) return false;
  Get<shell::News>().Show<ProgressiveDailyBonusController>(this, {}, ByItself);
  return true;
}

void TheLobbyDirector::ShowSelectFirstGame() {
  auto& preferences = Get<PlayerPrefService>();
  if (!Get<content::TutorialController>().HasToShowTutorial() || preferences.HasKey(FTUE_SELECT_FIRST_GAME)) return;
  preferences.SetInt(FTUE_SELECT_FIRST_GAME, 0);
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(LOBBY_TUTORIAL_OPEN,
                                                                     telemetry::TriggerType::Automatic);
  Get<core::INavigationService>().LoadScene(SceneUtils::FTUESelectFirstGameScene);
}

void TheLobbyDirector::CheckShowSuperDailyBonus() {
  if (const auto offer = Get<liveops::LiveOpsService>().GetSuperBonusData())
    Get<SuperDailyBonusSkinController>().Show(*offer);
}

void TheLobbyDirector::BeginToMeasure() {
  const auto& preferences = Get<PlayerPrefService>();
  const auto first = core::ReadDate(preferences.GetString(core::PlayerPrefUtils::DateFirstSessionKey));
  if (first && DayOf(*first) == DayOf(engine::Loop::Current().Utc()) && !preferences.HasKey(FIRST_SESSION_20_MINUTES))
    m_firstOpenDateTime = first;
}

void TheLobbyDirector::EndToMeasure() {
  auto& preferences = Get<PlayerPrefService>();
  if (!preferences.HasKey(FIRST_SESSION_20_MINUTES))
    preferences.SetString(FIRST_SESSION_20_MINUTES, FIRST_SESSION_20_MINUTES);
  if (m_firstOpenDateTime && engine::Loop::Current().Utc() - *m_firstOpenDateTime >= LongSession)
    Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::first_session_20_minutes);
}

}  // namespace portal
