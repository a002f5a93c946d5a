#pragma once
#include "engine/component.h"

namespace login {

// Opens what a player agrees to, wherever a scene has LegalLinks.
class LegalTexts : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  using Component::Component;

 private:
  void Awake() override;
};

}  // namespace login
