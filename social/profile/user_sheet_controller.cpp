#include "social/profile/user_sheet_controller.h"

#include "social/profile/profile_director.h"

namespace social {
namespace {

constexpr qreal LargestFace = 420;  // what is wider is a row or a button, not a face

}  // namespace

void UserSheetController::Awake() {
  auto& director = static_cast<ProfileDirector&>(Get<portal::IProfileDirector>());
  if (const auto& touched = director.Touched(); touched.width() <= LargestFace) m_face = touched;
  for (const char* way : {"BTN_Close", "BTN_ClosePopup"}) On(way, [this] { Unload(); });
  On("BTN_ShowProfile", [this, &director] {
    Unload();
    director.ShowUserProfile(m_player.UserId, m_player.UserName);
  });
  PlayerController::Awake();
}

}  // namespace social
