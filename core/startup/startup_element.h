#pragma once
#include <string>

#include "engine/component.h"
#include "engine/reply.h"

namespace core {

// One run of a start-up step, for it to say how it ended: once, now or later. What it says after that counts for
// nothing, also when the step runs again meanwhile.
class StartupRun {
 public:
  explicit StartupRun(engine::Reply<engine::Nothing> ended) : m_ended(std::move(ended)) {}

  void NotifyCompleted() const { m_ended.Succeed({}); }
  // The player reads the text of this key; without one, only which step has failed.
  void NotifyError(const std::string& textKey = {}) const;

 private:
  engine::Reply<engine::Nothing> m_ended;
};

// The base of the steps between the app's first frame and the home lobby. A step is a component in the main scene,
// and lives in the lowest room that it calls:
//   void CheckConnection_StartupElement::Initialize(StartupRun run) {
//     IsThere() ? run.NotifyCompleted() : run.NotifyError("NETWORK_ERROR_CONNECTION");
//   }
class StartupElement : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of start-up steps")
  // By which reports of its failures name it: the same for ever, wherever it stands.
  Q_PROPERTY(int number MEMBER m_number NOTIFY changed)
  // It has done its work for good when the app starts anew without ending.
  Q_PROPERTY(bool autoDestroyOnCompleted MEMBER m_autoDestroyOnCompleted NOTIFY changed)

 public:
  using Component::Component;

  // When the app starts, all steps hear this before the first of them runs: what one will wait for can be on its way.
  virtual void Prepare() {}
  virtual void Initialize(StartupRun run) = 0;

  int Id() const { return m_number; }
  // "Language" of a Language_StartupElement.
  std::string Name() const;
  bool AutoDestroyOnCompleted() const { return m_autoDestroyOnCompleted; }

 private:
  int m_number = 0;
  bool m_autoDestroyOnCompleted = false;
};

}  // namespace core
