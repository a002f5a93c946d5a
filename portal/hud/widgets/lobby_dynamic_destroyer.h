#pragma once
#include "engine/component.h"

namespace portal {

// Takes the item that it lies in away together with the game that was open when it came: for what a game puts beside
// the portal's bars.
class LobbyDynamicDestroyer : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Start() override;
};

}  // namespace portal
