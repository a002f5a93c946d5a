#include "social/profile/user_sheet_controller.h"

#include "social/profile/profile_director.h"

namespace social {

void UserSheetController::Awake() {
  auto& director = static_cast<ProfileDirector&>(Get<portal::IProfileDirector>());
  m_face = director.Face();
  for (const char* way : {"BTN_Close", "BTN_ClosePopup"}) On(way, [this] { Unload(); });
  On("BTN_ShowProfile", [this, &director] {
    Unload();
    director.ShowUserProfile(m_player.UserId, m_player.UserName);
  });
  PlayerController::Awake();
}

}  // namespace social
