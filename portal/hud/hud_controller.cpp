#include "portal/hud/hud_controller.h"

#include "core/event_bus.h"
#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "login/klavion/klavion_service.h"
#include "net/register_service.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "portal/hud/bar_looks.h"
#include "portal/hud/lobby_game_type.h"
#include "portal/lobby/lobby_events.h"
#include "portal/rewards/slots_bonus.h"
#include "profile/on_profile_updated.h"
#include "profile/user_session_data.h"
#include "shell/module_controller.h"
#include "shell/sound/sound_service.h"
#include "shell/toolkit/player/mobile_constants.h"

namespace portal {
namespace {

constexpr double ProfileDelay = 1;   // the backend draws the new picture meanwhile
constexpr int FormerVideoSlots = 4;  // older content still names them so
constexpr const char* OfferScene = core::SceneUtils::GenericOfferScene;

}  // namespace

void HUDController::Awake() {
  m_view = engine::Scenes::FindIn<HUDView>(InScene());
  m_slots = engine::Scenes::FindIn<HUDSlotsView>(InScene());
  m_videoAds = engine::Scenes::FindIn<RewardedVideoOpenerComponent>(InScene());
  ObserveButtons();
  ObserveLobby();
  ObserveGames();
  ObservePlayer();
  ObserveNeighbours();
  SetData();
}

void HUDController::Initialize() {
  ClearLevel();
  ClearSlotsData();
  m_isInCustomLobby = false;
  SetData();
  m_view->Initialize();
}

void HUDController::ObserveLobby() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnLobbyInitialized>(this, [this](const auto&) {
    m_view->SetActive(true);
    SetData();
  });
  bus.On<OnSessionFinished>(this, [this](const auto&) { m_view->SetActive(false); });
  bus.On<OnCustomLobbyOpenedEvent>(this, [this](const OnCustomLobbyOpenedEvent& event) {
    const auto type = event.Lobby ? event.Lobby->game_type() : liveops_api::GAME_TYPE_INVALID;
    if (m_currentGame)
      m_gamesLobby = event.Lobby;  // home stays where it is below the game
    else
      m_isInCustomLobby = true;
    m_isInSlotsLobby = type == liveops_api::GAME_TYPE_SLOTS || int(type) == FormerVideoSlots;
    m_view->SetHomeButton(true);
    if (m_isInSlotsLobby) TakeSlotsLevel();
  });
  bus.On<OnCustomLobbyClosedEvent>(this, [this](const OnCustomLobbyClosedEvent& event) {
    const bool isOfGame = event.Lobby && event.Lobby == m_gamesLobby;
    if (!isOfGame) m_isInCustomLobby = false;
    if (std::exchange(m_isInSlotsLobby, false)) {
      ClearLevel();
      ClearSlotsData();
    }
    ShowLayout(LobbyGameType::HOME);
    m_view->SetHomeButton(m_isInCustomLobby);
  });
}

void HUDController::ObserveGames() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnGameOpened>(this, [this](const OnGameOpened& event) {
    m_currentGame = event.ContentGame ? event.ContentGame->openGame : nullptr;
    if (event.Game.game_type() != liveops_api::GAME_TYPE_BAZAAR) {
      m_view->SetActive(false);
      return SetData();
    }
    ShowLayout(LobbyGameType::BAZAAR);
    m_view->SetHomeButton(true);
  });
  bus.On<OnGameClosed>(this, [this](const auto&) {
    m_currentGame.reset();
    ShowLayout(LobbyGameType::HOME);
    m_view->SetActive(false);
  });
  bus.On<OnGameReady>(this, [this](const OnGameReady& event) { EnterGame(event); });
  bus.On<OnGameExited>(this, [this](const OnGameExited& event) { LeaveGame(event); });
  bus.On<OnHideHUD>(this, [this](const OnHideHUD& event) { m_view->SetHideHUD(event.hide); });
  bus.On<OnHUDProfileVisibility>(
      this, [this](const OnHUDProfileVisibility& event) { m_view->SetProfileIsAlwaysVisible(event.alwaysVisible); });
  bus.On<OnBarTurnsViolet>(this, [this](const OnBarTurnsViolet& event) { m_view->SetViolet(event.isViolet); });
  bus.On<OnChipsFlyOff>(this, [this](const auto&) { Q_EMIT m_view->chipsFlewOff(); });
  bus.On<OnJackpotUpdated>(this, [this](const OnJackpotUpdated& event) {
    m_slots->SetJackpots(event.Jackpots);
    UpdateSlotsHourlyBonus();
  });
  bus.On<OnSlotsOfferTold>(this, [this](const OnSlotsOfferTold& event) { m_slots->SetOffer(event); });
  bus.On<OnSlotsChestTold>(this, [this](const OnSlotsChestTold& event) { m_slots->SetChest(event); });
  bus.On<OnSlotsHourlyBonusCollected>(this, [this](const auto&) { m_slots->HourlyBonusCollected(); });
  bus.On<OnSlotsHourlyBonusSettled>(this, [this](const OnSlotsHourlyBonusSettled& event) {
    if (event.IsPaid) return;
    m_slots->HourlyBonusStays();
    UpdateSlotsHourlyBonus();
  });
}

void HUDController::ObservePlayer() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnBalanceUpdated>(this, [this](const OnBalanceUpdated& event) { ShowBalance(event); });
  Get<TrueBalance>().OnCorrected.Add(this, [this] { SetData(); });
  bus.On<OnExperienceUpdated>(this, [this](const OnExperienceUpdated& event) {
    if (m_currentGame || m_isInSlotsLobby) {  // else the player has left before it was told
      m_model.Level = event.Level;
      m_model.Progression = event.NormalizedProgress;
      m_view->SetProgression(m_model);
    }
    UpdateSlotsHourlyBonus();
  });
  bus.On<profile::OnProfileUpdated>(this, [this](const auto&) { SetDataLater(ProfileDelay); });
  // The guest has a name now, or another language for "guest".
  bus.On<net::OnConvertGuestEvent>(this, [this](const auto&) { SetData(); });
  bus.On<shell::ConnectCompleted>(this, [this](const auto&) { SetData(); });
  bus.On<OnLanguageChanged>(this, [this](const auto&) { SetData(); });
}

void HUDController::ObserveNeighbours() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnTableJoined>(this, [this](const OnTableJoined& event) {
    if (event.success) ShowLayout(LobbyGameType::PORTINGGAMETABLE);
  });
  if (auto* minigames = Find<IMinigamesHUDTab>())
    minigames->OnOpenCloseMinigames.Add(this, [this] {
      if (m_view->MinigamesOpened()) m_view->CloseMinigame();
    });
  const auto hideForRooms = [this](bool isHidden) {
    m_view->SetHideHUD(isHidden);
    m_view->SetProfileIsAlwaysVisible(false);
  };
  bus.On<OnRoomsOpened>(this, [hideForRooms](const auto&) { hideForRooms(true); });
  bus.On<OnRoomsClosed>(this, [hideForRooms](const auto&) { hideForRooms(false); });
  bus.On<OnShowSlotsTutorial>(
      this, [this](const OnShowSlotsTutorial& event) { m_slots->ShowSlotsTutorial(event.showTutorial); });

  bus.On<OnPresenceEnableEvent>(
      this, [this](const OnPresenceEnableEvent& event) { m_view->ShowPresenceButton(event.enablePresenceFeature); });
  bus.On<OnFriendRequestReceived>(this, [this](const auto&) {
    if (!m_view->HideHUD() || m_view->IsOpened()) return;
    m_isOpenedForFriend = true;
    m_view->Peek();
  });
  bus.On<OnFriendBubbleClosed>(this, [this](const auto&) {
    if (std::exchange(m_isOpenedForFriend, false) && m_view->HideHUD()) m_view->HideMinigames();
  });
  bus.On<OnNewFriendNotification>(this, [this](const auto&) { m_view->CountFriendNews(); });
  bus.On<OnFriendsActivityOpened>(this, [this](const auto&) { m_view->ForgetFriendNews(); });
  bus.On<OnShowInvitationBubblesChanged>(
      this, [this](const OnShowInvitationBubblesChanged& event) { m_view->ShowFriendNews(event.show); });
  bus.On<OnSocialPanelChatStateChange>(
      this, [this](const OnSocialPanelChatStateChange& event) { m_view->SetChatOpen(event.ChatActive); });
  Get<core::F7nBus>().On<OnUnreadMessage>(this, [this](const OnUnreadMessage& event) {
    if (event.InChat)
      m_view->SetUnreadChat(event.messages);
    else
      m_view->SetUnreadMessages(event.messages);
  });

  auto& scenes = Get<engine::Scenes>();
  scenes.OnLoaded(this, [this](const engine::Scene& scene) {
    if (scene.Name() == core::SceneUtils::ChatScene) m_view->SetChatButton(true);
  });
  scenes.OnUnloaded(this, [this](const std::string& scene) {
    if (scene == core::SceneUtils::ChatScene) m_view->SetChatButton(false);
  });

  // A web slot lies over everything, so it makes room for an offer and for the shop after it.
  const auto showWebSlot = [](bool isShown) {
    if (auto* slot = Find<IWebSlotView>()) slot->SetActive(isShown);
  };
  bus.On<shell::OnModuleOpen>(this, [showWebSlot](const shell::OnModuleOpen& event) {
    if (event.moduleSceneName == OfferScene) showWebSlot(false);
  });
  bus.On<shell::OnModuleClose>(this, [showWebSlot](const shell::OnModuleClose& event) {
    const bool isShopOpen = Get<engine::Scenes>().IsLoaded(core::SceneUtils::PaymentsScene);
    if (event.moduleSceneName == OfferScene && !isShopOpen) showWebSlot(true);
  });
}

void HUDController::SetData() {
  const auto& session = Get<profile::UserSessionData>();
  m_model.UserId = Get<net::SessionService>().UserId();
  m_model.Username = shell::MobileConstants::GetDisplayUsername();
  m_model.Avatar = session.UserAvatarMaxi();
  m_model.Chips = session.Chips;
  m_view->SetData(m_model);
  m_view->SetLoginButton(Get<net::SessionService>().IsGuest() && !m_currentGame, session.UserPasswordConversionReward);
}

engine::Routine HUDController::SetDataLater(double seconds) {
  co_await engine::Seconds(seconds);
  SetData();
}

void HUDController::ShowBalance(const OnBalanceUpdated& event) {
  Get<shell::SoundService>().Play(shell::ClipType::BALANCE_UPDATE);
  m_model.Chips = Get<profile::UserSessionData>().Chips;
  m_counting = Count(event.AnimInitialDelay, event.AnimDuration);
}

// Chips may be on their way there.
engine::Routine HUDController::Count(double delay, double seconds) {
  if (delay > 0) co_await engine::Seconds(delay);
  m_view->SetBalanceAnimation(seconds);
  m_view->SetBalance(m_model.Chips);
}

void HUDController::ShowLayout(LobbyGameType layout) {
  SetData();
  m_view->UpdateElementsVisibility(layout);
}

void HUDController::EnterGame(const OnGameReady& event) {
  const auto layout = ParseGameType(event.GameId);
  if (layout == LobbyGameType::INVALID || layout == LobbyGameType::BAZAAR) return;
  using enum LobbyGameType;
  const bool hasMinigames = layout != BINGO && layout != SLOTS && layout != VIDEOBINGO;
  if (!hasMinigames && m_view->MinigamesOpened()) m_view->CloseMinigame();
  if (layout == SLOTS) TakeSlotsLevel();
  ShowLayout(layout);
  m_view->SetActive(true);
  m_view->SetHomeButton(true);
}

void HUDController::LeaveGame(const OnGameExited& event) {
  const bool isSlots = event.GameId == GameIds::Slots || event.GameId == GameIds::SlotsMachine;
  if (event.GameId == GameIds::Bingo || !m_isInSlotsLobby) ClearLevel();
  if (isSlots) ClearSlotsData();
  ShowLayout(LobbyGameType::HOME);
  m_view->SetHomeButton(m_isInCustomLobby);
  m_view->SetActive(true);
}

void HUDController::TakeSlotsLevel() {
  const auto& account = Get<login::KlavionService>().AccountResponse;
  if (!account) return SetData();
  if (const int level = QString::fromStdString(account->CurrentLevelName).toInt()) m_model.Level = level;
  m_model.Progression = account->NextXP > 0 ? float(account->CurrentXP / account->NextXP) : 0;
  SetData();
}

void HUDController::ClearLevel() {
  m_model.Level = 0;
  m_model.Progression = 0;
}

void HUDController::ClearSlotsData() {
  m_slots->SetJackpots({});
  m_slots->SetHourlyBonus({});
}

void HUDController::UpdateSlotsHourlyBonus() {
  const auto* account = Find<ISlotsAccount>();
  const int32_t seconds = account ? account->SecondsRemainingToCollectTimerBonus() : -1;
  m_slots->SetHourlyBonus(seconds < 0 ? std::nullopt : std::optional(seconds));
}

}  // namespace portal
