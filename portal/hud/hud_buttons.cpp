// What the buttons of the top bar do.
#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "net/session_service.h"
#include "portal/hud/hud_controller.h"
#include "portal/hud/not_open_yet.h"
#include "portal/hud/widgets/arrow_tutorial_component.h"
#include "portal/rewards/guest/guest_conversion.h"
#include "portal/rewards/reward_controller.h"
#include "profile/user_session_data.h"
#include "shell/sound/sound_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using core::SceneUtils;
using shell::ClipType;
using shell::SoundService;

void HUDController::ObserveButtons() {
  static const Button buttons[] = {
      {"HOME", &HUDController::GoHome, true},
      {"PROFILE", &HUDController::ShowProfile, true},
      {"BUY", &HUDController::Buy, true},
      {"SETTINGS", &HUDController::ShowSettings, true},
      {"SLOTS_LEVEL", &HUDController::SoundSlotsButton, true},
      {"SLOTS_JACKPOT", &HUDController::SoundSlotsButton, true},
      {"SLOTS_VIP", &HUDController::SoundSlotsButton, true},
      {"SLOTS_OFFER", &HUDController::SoundSlotsButton, true},
      {"SLOTS_CHEST", &HUDController::SoundSlotsButton, true},
      {"SLOTS_HOURLY_BONUS", &HUDController::DisplaySlotsHourlyBonus, true},
      {"INBOX", &HUDController::ShowInbox},
      {"LOGIN", &HUDController::Login, true},
      {"SHOW_HUD", &HUDController::ShowHUD},
      {"HIDE_HUD", &HUDController::HideHUD},
      {"CHAT", &HUDController::ToggleChat},
      {"FRIENDS", &HUDController::ShowFriends, true},
      {"VIDEOADS", &HUDController::ShowVideoAds, true},
      {"MINIGAMES_MINISPIN", &HUDController::PlayMiniSpin},
      {"MINIGAMES_MINIPOKER", &HUDController::PlayMiniPoker},
      {"HIDE_MINIGAMES", &HUDController::HideMinigames},
  };
  for (const auto& button : buttons) On(std::string("BTN_") + button.Name, [this, &button] { Press(button); });
}

void HUDController::Press(const Button& button) {
  const auto act = [this, &button] {
    m_view->ResetButtons();
    ExecuteButtonAction(button);
  };
  if (!button.ClosesMinigames || !m_view->MinigamesOpened()) return act();
  m_view->EnableButtons(false);
  m_view->CloseMinigame(act);
}

void HUDController::ExecuteButtonAction(const Button& button) {
  Get<SoundService>().Play(ClipType::BUTTON_CLICK);
  (this->*button.Action)();
  const std::string name = button.Name;
  Get<core::UiBus>().Send(OnHUDButtonTouched{name});
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource("topbar.element.pressed." + name, "BTN_" + name,
                                                                       telemetry::TriggerType::User);
}

void HUDController::GoHome() {
  auto& bus = Get<core::UiBus>();
  bus.Send(OnHomeClicked{});
  bus.Send(OnFriendsForceClose{});
  if (m_view->HideHUD()) m_view->SetActive(false);
}

void HUDController::Buy() { OpenScene(SceneUtils::PaymentsScene); }

void HUDController::ShowProfile() {
  const auto& session = Get<net::SessionService>();
  if (auto* profiles = Find<IProfileDirector>()) return profiles->ShowUser(session.UserId(), session.Username());
  TellNotOpenYet();
}

void HUDController::ShowSettings() {
  if (!m_currentGame) return OpenScene(SceneUtils::SettingsScene);
  Get<core::UiBus>().Send(OnSettingsClicked{m_currentGame});
}

void HUDController::ShowInbox() { OpenScene(SceneUtils::InboxScene); }

void HUDController::Login() {
  if (auto* arrow = Get<engine::Scenes>().FindComponent<ArrowTutorialComponent>()) arrow->FadeDestroyAndTagAsShown();
  const auto& session = Get<profile::UserSessionData>();
  const bool hasReward = session.UserPasswordConversionReward + session.FacebookConversionReward > 0;
  if (hasReward) return OpenScene(SceneUtils::RewardAdScene);
  Get<GuestConversion>().SignUp();
}

void HUDController::ToggleChat() { Get<core::UiBus>().Send(OnChatStateNeedsChange{}); }

void HUDController::ShowFriends() { Get<core::UiBus>().Send(OnFriendsActivityOpened{}); }

void HUDController::PlayMinigame(MinigameType type) {
  Find<IMinigamesHUDTab>() ? m_view->OpenCloseMinigame(type) : TellNotOpenYet();
}

void HUDController::SoundSlotsButton() { Get<SoundService>().Play(ClipType::BALANCE_UPDATE); }

void HUDController::DisplaySlotsHourlyBonus() {
  auto* account = Find<ISlotsAccount>();
  if (!account) return;
  Get<core::INavigationService>().Open<RewardController>(
      SceneUtils::RewardScene,
      {.RewardAmount = account->TimerBonusAmount(),
       .CollectAction = {account, [account] { account->SetSecondsRemainingToCollectTimerBonus(-1); }},
       .RewardOrigin = RewardOrigin::SlotsHourlyBonus});
}

}  // namespace portal
