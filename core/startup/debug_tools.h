#pragma once
#include "core/startup/startup_element.h"
#include "engine/latest.h"

namespace core {

// What looks after the app from its first scene on: its log, and the tools that an operator opens for a player. The
// debug tools provide it.
class IDebugTools : public engine::Service {
 public:
  // The first scene stands. Until then nothing is written down.
  virtual void Begin() = 0;
  // Fetches what the operators say now.
  virtual void Fetch() = 0;
  // Whether that has come, or never will.
  virtual bool AreReady() const = 0;
};

// Waits until it is known which tools are open for whom. The app also starts without it.
class InAppDebugTools_StartupElement : public StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  static constexpr double LongestWait = 3;  // seconds since the fetch began

  using StartupElement::StartupElement;
  void Awake() override;
  void Prepare() override;
  void Initialize(StartupRun run) override { m_wait = Wait(std::move(run)); }

 private:
  engine::Routine Wait(StartupRun run);

  engine::Latest m_wait;
  double m_asked = -1;
};

}  // namespace core
