#pragma once
#include "social/profile/player_controller.h"

namespace social {

// A card beside the face that was touched.
class UserSheetController : public PlayerController {
  Q_OBJECT
  QML_ELEMENT
  // The face, in the screen's units; empty if none was touched.
  Q_PROPERTY(QRectF face MEMBER m_face NOTIFY changed)

 public:
  using PlayerController::PlayerController;

 private:
  void Awake() override;

  QRectF m_face;
};

}  // namespace social
