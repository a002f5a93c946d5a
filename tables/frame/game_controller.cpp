#include "tables/frame/game_controller.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "portal/events.h"
#include "portal/hud/true_balance.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/neighbours.h"
#include "portal/lobby/the_lobby_controller.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/text_table.h"
#include "tables/chat/chat_controller.h"
#include "tables/popups/in_game_popup_controller.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace tables {

using shell::operator""_text;

void GameController::Start() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnHomeClicked>(this, [this](const auto&) {
    if (ChatController::GoesIn()) return;
    AskToLeave([this](bool leaves) {
      if (leaves) Leave();
    });
  });
  bus.On<portal::OnGamePendingActionsExit>(this, [this](const portal::OnGamePendingActionsExit& wish) {
    AskToLeave([confirm = wish.confirmExit](bool leaves) mutable { confirm(leaves); });
  });
  bus.On<portal::OnSettingsClicked>(
      this, [this](const auto&) { Get<core::INavigationService>().LoadScene(core::SceneUtils::SettingsScene); });

  On("BTN_Home", [this] { Get<core::UiBus>().Send(portal::OnHomeClicked{}); });
  On("BTN_Settings", [this] { Get<core::UiBus>().Send(portal::OnSettingsClicked{}); });
  auto& sound = Get<shell::SoundService>();
  m_hasSound = sound.Enabled();
  sound.OnSoundChangedCallback(this, [this](bool isOn) { Set(m_hasSound, isOn); });
  On("BTN_Sound", [this] {
    Get<shell::SoundService>().SetEnabled(!m_hasSound);
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(ActionOf(m_hasSound ? "unmute" : "mute"),
                                                                         "BTN_Mute", telemetry::TriggerType::User);
  });
  // A question about a game makes no sense without it.
  AtEnd([] {
    if (engine::App::IsRunning()) engine::App::Current().Get<engine::Scenes>().Unload(InGamePopupController::SceneName);
  });
  Begin();
}

void GameController::AskToLeave(std::function<void(bool leaves)> answered) {
  const char* reason = m_isLeaving ? nullptr : ReasonToStay();
  if (!reason) return answered(true);
  if (std::exchange(m_isAsking, true)) return answered(false);
  const auto answer = [this, answered](bool leaves) {
    return [this, answered, leaves] {
      m_isAsking = false;
      answered(leaves);
      Q_EMIT changed();
    };
  };
  Get<core::INavigationService>().Open<InGamePopupController>({.title = "EXIT_LEAVE"_text,
                                                               .description = reason,
                                                               .decline = "EXIT_STAY"_text,
                                                               .success = "EXIT_GO"_text,
                                                               .prefersDecline = true,
                                                               .DeclineAction = {this, answer(false)},
                                                               .SuccessAction = {this, answer(true)},
                                                               .BackgroundCloseAction = {this, answer(false)}});
}

void GameController::GoToLobby() {
  m_isLeaving = true;
  OpenLobby();
}

void GameController::OpenLobby() {
  if (auto* lobby = portal::TheLobbyController::Instance()) lobby->CloseCurrentGame();
}

void GameController::ShowLoaded(double share) { Set(m_loaded, std::max(m_loaded, share)); }

void GameController::TellReady(const std::string& gameId) {
  ShowLoaded(1);
  Set(m_isOpen, true);
  Get<core::UiBus>().Send(portal::OnGameReady{gameId});
  ShowBar(false);
  AtEnd([gameId] {
    if (!engine::App::IsRunning()) return;
    engine::App::Current().Get<core::UiBus>().Send(portal::OnGameExited{gameId});
    engine::App::Current().Get<portal::TrueBalance>().Check();  // it may have been left in the middle of a round
  });
}

void GameController::Spend(int64_t chips) {
  if (chips != 0) Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = chips, .IsDelta = true});
}

const std::string& GameController::GameId() { return Get<portal::GameHandover>().OpenedGameData.internal_id(); }
std::string GameController::ActionOf(const std::string& what) const { return "game." + GameId() + "." + what; }

void GameController::ShowBar(bool isWhole) {
  auto& bus = Get<core::UiBus>();
  bus.Send(portal::OnHUDProfileVisibility{.alwaysVisible = !isWhole});
  bus.Send(portal::OnHideHUD{.hide = !isWhole});
  Set(m_hasWholeBar, isWhole);
}

void GameController::CloseGame(const char* reason, const char* title) {
  if (std::exchange(m_isLeaving, true)) return;
  Get<core::INavigationService>().Open<InGamePopupController>(
      {.title = title, .description = reason, .success = "CONTINUE"_text, .SuccessAction = {this, [this] {
                                                                                              GoToLobby();
                                                                                            }}});
}

}  // namespace tables
