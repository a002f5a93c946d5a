#pragma once
#include <optional>

#include "core/startup/auto_login_startup_element.h"
#include "core/startup/startup_element.h"
#include "engine/latest.h"

namespace login {

// The start-up step after which somebody is signed in. It asks the automatic sign-ins beside and below it, in the order
// of the scene's text; the first that has an answer decides. If none signs the player in, the sign-in's director does.
class VeltraJuegosLogin_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(core::StartupRun run) override;

 private:
  engine::Routine ProcessElements(core::StartupRun run);
  bool IsPasswordForgotten() const;
  void ShowLoginScreen(const core::StartupRun& run);
  void SuccessLogin(const core::StartupRun& run);

  engine::Latest m_processing;
};

}  // namespace login
