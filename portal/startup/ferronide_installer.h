#pragma once
#include "engine/component.h"

namespace portal {

// Starts what the whole app stands on: the configuration, and all that watches the app.
// There is one; a second takes itself away.
class FerronideInstaller : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Awake() override;
};

}  // namespace portal
