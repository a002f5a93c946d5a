#pragma once
#include <QtCore/QRectF>

#include "shell/toolkit/player/open_user_profile.h"
#include "social/profile/player_controller.h"

namespace social {

// A player's sheet in the panel beside the game: it lies over the list or the chat in which they were touched.
class SocialPanelProfileController : public PlayerController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QRectF place MEMBER m_place NOTIFY changed)  // in the screen's units

 public:
  struct Arguments {
    PlayerController::Arguments Player;
    QRectF Place;
    bool IsOverChat = false;
  };
  using PlayerController::PlayerController;
  void Given(const Arguments& arguments);

  // Whether the panel answers this; else the sheet beside the face does.
  static bool Takes(const shell::OnOpenUserProfileRequest& request);

 private:
  void Awake() override;

  QRectF m_place;
  bool m_isOverChat = false;
};

}  // namespace social
