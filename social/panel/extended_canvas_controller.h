#pragma once
#include "engine/component.h"

namespace social {

// Parts a browser's window between the game and a strip at its right edge, which the player can fold away. The strip's
// left end stays then, with the button that brings it back. No control of the game lies under it.
class ExtendedCanvasController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(double share READ Share CONSTANT)  // of the window
  Q_PROPERTY(double rest READ Rest CONSTANT)    // of the strip, that stays

 public:
  using Component::Component;
  static constexpr double ShareOfWindow = 0.25, RestOfStrip = 0.125;
  static double Share() { return ShareOfWindow; }
  static double Rest() { return RestOfStrip; }

 private:
  void Awake() override;
  void Start() override;
  void Destroyed() override;
  void LayOut();
  // Makes all other scenes so wide, with all that is in them.
  void GiveOthers(double share);

  bool m_isShown = true;
};

}  // namespace social
