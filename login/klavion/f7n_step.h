#pragma once
#include "core/startup/startup_element.h"

namespace login {

// The start-up step after the sign-in: has the player signed in to the slots' platform too, beside the start, where the
// portal plays with it.
class F7N_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(VedidoZavoviConfig config MEMBER m_config NOTIFY changed)

 public:
  enum VedidoZavoviConfig { F7N = 0, F7N_AND_KLAVION = 1 };
  Q_ENUM(VedidoZavoviConfig)

  using StartupElement::StartupElement;
  void Initialize(core::StartupRun run) override;

 private:
  void WelcomeToVeltrajuegosMobile(const core::StartupRun& run);

  VedidoZavoviConfig m_config = F7N;
};

}  // namespace login
