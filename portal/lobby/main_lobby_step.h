#pragma once
#include "core/startup/startup_element.h"

namespace portal {

// The last start-up step: opens the home lobby with its bars, and lets the player in.
class MainLobbyInitializator_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(core::StartupRun run) override { Open(std::move(run)); }

 private:
  void Awake() override;
  engine::Routine Open(core::StartupRun run);
};

}  // namespace portal
