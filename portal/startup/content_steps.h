#pragma once
#include <optional>

#include "core/startup/startup_element.h"

// Start-up steps that make the games' content ready.
namespace portal {

// Opens the bundles that the whole app needs.
class PreloadBundles_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(core::StartupRun run) override;
};

// Learns which bundles there are. Once that has succeeded on this device, a failure stops no later start.
class AssetsContentManager_StartupElement : public core::StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Prepare() override;
  void Initialize(core::StartupRun run) override;

 private:
  void Ask();
  void End();

  bool m_hasAsked = false;
  std::optional<engine::Result<engine::Nothing>> m_answer;
  std::optional<core::StartupRun> m_run;
};

}  // namespace portal
