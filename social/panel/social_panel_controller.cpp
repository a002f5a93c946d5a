#include "social/panel/social_panel_controller.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "portal/hud/neighbours.h"
#include "social/panel/social_panel_profile_controller.h"
#include "tables/chat/chat_place.h"

namespace social {

void SocialPanelController::Awake() {
  Get<tables::ChatPlace>().OnChanged.Add(this, [this] { Follow(); });
  Get<core::UiBus>().On<shell::OnOpenUserProfileRequest>(this, [this](const auto& request) { ShowPlayer(request); });
  OnSelect("TAB_PanelLists", [this](int tab) { Set(m_isListingPlayers, tab == 1); });
  On("BTN_OpenFriends", [this] { ShowMinigames(false); });
  if (auto* games = Find<IPanelMinigames>()) {
    m_minigames = games->Page();
    games->OnOpenCloseMinigames.Add(this, [this] { ShowMinigames(!m_areMinigamesOpen); });
  }
  Follow();
}

void SocialPanelController::Follow() {
  const bool hadLists = HasLists();
  const auto& place = Get<tables::ChatPlace>();
  m_hasChat = !place.Tabs().empty();
  m_hasPlayers = place.Room() != nullptr;
  m_isListingPlayers &= m_hasPlayers;
  TellFriends(hadLists);
}

void SocialPanelController::ShowMinigames(bool areShown) {
  const bool hadLists = HasLists();
  m_areMinigamesOpen = areShown;
  TellFriends(hadLists);
  Get<IPanelMinigames>().Show(areShown);
}

void SocialPanelController::TellFriends(bool hadLists) {
  Q_EMIT changed();
  if (hadLists == HasLists()) return;
  if (hadLists)
    Get<core::UiBus>().Send(portal::OnFriendsForceClose{});
  else
    Get<core::UiBus>().Send(portal::OnFriendsActivityOpened{});
}

// Over what was touched.
void SocialPanelController::ShowPlayer(const shell::OnOpenUserProfileRequest& request) {
  if (!SocialPanelProfileController::Takes(request)) return;
  const bool isOverChat = m_hasChat && (request.origin == "CHAT" || !HasLists());
  const auto* area = Item(isOverChat ? "PanelChat" : "PanelLists");
  if (!area) return;
  if (auto* open = Get<engine::Scenes>().FindComponent<SocialPanelProfileController>()) open->Unload();
  const auto place = area->mapRectToItem(InScene(), QRectF(0, 0, area->width(), area->height()));
  Get<core::INavigationService>().Open<SocialPanelProfileController>({{request.id, request.name}, place, isOverChat});
}

}  // namespace social
