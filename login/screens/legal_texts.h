#pragma once
#include "engine/component.h"

namespace login {

// The settings "terms-address" and "privacy-address" replace the addresses that the texts name for each language.
void OpenTermsOfUse();
void OpenPrivacyPolicy();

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
