#include "portal/lobby/shortcut_component.h"

#include <QtCore/QDebug>

#include "content/game_utils.h"
#include "core/event_bus.h"
#include "engine/scenes.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/shortcut_click_processor.h"
#include "portal/lobby/the_lobby_controller.h"
#include "profile/on_profile_updated.h"
#include "profile/user_session_data.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace portal {

using shell::MobileLocalization;

namespace {

std::string BadgeKey(liveops_api::LobbyElementBadge badge) {
  switch (badge) {
    case liveops_api::LOBBY_ELEMENT_BADGE_NEW:
      return "LOBBY_BADGE_NEW";
    case liveops_api::LOBBY_ELEMENT_BADGE_COMING_SOON:
      return "LOBBY_BADGE_SOON";
    case liveops_api::LOBBY_ELEMENT_BADGE_ALPHA:
      return "LOBBY_BADGE_ALPHA";
    case liveops_api::LOBBY_ELEMENT_BADGE_BETA:
      return "LOBBY_BADGE_BETA";
    default:
      return {};
  }
}

}  // namespace

void ShortcutComponent::Awake() {
  DownloadableComponent::Awake();
  ShowTexts();
  const auto& element = m_shortcut.Element;
  if (element->has_op()) SetOperation({element, &element->op()});
  SetLocked(element->badge() == liveops_api::LOBBY_ELEMENT_BADGE_LOCKED ||
            element->badge() == liveops_api::LOBBY_ELEMENT_BADGE_COMING_SOON);
  OnButtonClicked.Add(this, [this] { HandOn(); });
  Get<core::UiBus>().On<shell::OnLanguageChanged>(this, [this](const auto&) {
    ShowTexts();
    Q_EMIT changed();
  });
  if (element->op().open_game().game().game_type() == liveops_api::GAME_TYPE_BAZAAR) {
    ShowAvatar();
    Get<core::UiBus>().On<profile::OnProfileUpdated>(this, [this](const auto&) { ShowAvatar(); });
  }
  // By a key; a touch goes through the click processor.
  On(m_shortcut.Name.toStdString(), [this] {
    const auto* touches = Get<engine::Scenes>().FindComponent<ShortcutClickProcessor>();
    if (!touches || !touches->IsReleasing()) OnClick();
  });
}

void ShortcutComponent::ShowTexts() {
  const auto& element = *m_shortcut.Element;
  liveops_api::Game game = element.has_game() ? element.game() : element.op().open_game().game();
  if (game.game_type() == liveops_api::GAME_TYPE_INVALID) game.set_game_type(m_shortcut.GameType);
  m_title = QString::fromStdString(NameOf(game));
  m_badge = QString::fromStdString(MobileLocalization::GetOrText(BadgeKey(element.badge())));
}

void ShortcutComponent::ShowAvatar() {
  Set(m_avatar, QString::fromStdString(Get<profile::UserSessionData>().UserAvatarHD()));
}

void ShortcutComponent::HandOn() {
  TrackClick();
  const auto& element = m_shortcut.Element;
  if (element->op().open_game().game().game_type() == liveops_api::GAME_TYPE_SLOTS)
    Get<GameHandover>().MachineThumbnailUrl = m_shortcut.Address.toStdString();
  if (auto* lobby = TheLobbyController::Instance()) lobby->OnOperationCallback({element, &element->op()});
}

void ShortcutComponent::TrackClick() const {
  const auto& operation = m_shortcut.Element->op();
  const auto track = [](const std::string& action) {
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(action, telemetry::TriggerType::User);
  };
  if (operation.has_open_game()) {
    const auto name = Get<content::GameUtils>().GetGameNameByOpenGame(operation.open_game());
    Get<telemetry::ElapsedTimeTrackingService>().StartElapsedTime(name);
    track("game." + name + ".click");
  } else if (operation.show_lobby().has_custom_lobby()) {
    const auto type = QString::fromStdString(TypeName(operation.show_lobby().custom_lobby().game_type()));
    track("lobby." + type.toLower().toStdString() + ".click");
  }
}

}  // namespace portal
