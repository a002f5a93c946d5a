#pragma once
#include "core/startup/startup_element.h"
#include "engine/routine.h"

// Start-up steps that prepare the device and what other companies put on it.
namespace core {

class EngineAppSettings_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override;
};

class CheckConnection_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override;
};

// Tries twice; the app also starts without it.
class FacebookSDKInitialize_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override { Start(std::move(run)); }

 private:
  engine::Routine Start(StartupRun run);
};

// Rewarded videos. The app waits for them, but not for ever.
class AdsSdk_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  static constexpr double LongestWait = 10;

  using StartupElement::StartupElement;
  void Initialize(StartupRun run) override { Start(std::move(run)); }

 private:
  engine::Routine Start(StartupRun run);
};

}  // namespace core
