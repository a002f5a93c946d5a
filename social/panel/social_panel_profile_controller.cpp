#include "social/panel/social_panel_profile_controller.h"

#include "social/panel/social_panel_controller.h"
#include "social/profile/profile_director.h"
#include "tables/chat/chat_place.h"

namespace social {

bool SocialPanelProfileController::Takes(const shell::OnOpenUserProfileRequest& request) {
  const bool isOfPanel = request.origin == "CHAT" || request.origin == "FRIENDS" || request.origin == "PLAYERS";
  return isOfPanel && engine::App::Current().Get<engine::Scenes>().FindComponent<SocialPanelController>();
}

void SocialPanelProfileController::Given(const Arguments& arguments) {
  m_player = arguments.Player;
  m_place = arguments.Place;
  m_isOverChat = arguments.IsOverChat;
}

void SocialPanelProfileController::Awake() {
  On("BTN_Close", [this] { Unload(); });
  On("BTN_ShowProfile", [this] {
    Unload();
    static_cast<ProfileDirector&>(Get<portal::IProfileDirector>()).ShowUserProfile(m_player.UserId, m_player.UserName);
  });
  // Back in the game's lobby there is no chat below it any more.
  auto& chats = Get<tables::ChatPlace>();
  chats.OnChanged.Add(this, [this, &chats] {
    if (m_isOverChat && chats.Tabs().empty()) Unload();
  });
  PlayerController::Awake();
}

}  // namespace social
