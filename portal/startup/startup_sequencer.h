#pragma once
#include <QtCore/QPointer>
#include <optional>
#include <vector>

#include "core/startup/startup_element.h"
#include "engine/latest.h"
#include "engine/scenes.h"
#include "engine/signal.h"

namespace portal {

// Runs the start-up steps of its scene, one at a time in the order in which they stand there, and all of them again
// when the app starts anew. A step that fails is run again without a word; at its fourth failure, or after ten seconds,
// the player is asked.
class StartupSequencer : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  // The loading screen covers the app.
  Q_PROPERTY(bool isLoading MEMBER m_isLoading NOTIFY changed)
  Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)  // 0 to 1
  // Seconds
  Q_PROPERTY(double initDelay MEMBER m_initDelay NOTIFY changed)  // before the first step of all
  Q_PROPERTY(double waitTimeBeforeFadingOut MEMBER m_waitTimeBeforeFadingOut NOTIFY changed)
  Q_PROPERTY(double fadeOutDuration MEMBER m_fadeOutDuration NOTIFY changed)

 public:
  using Component::Component;

  engine::Signal<> OnStartupSequenceCompleted;

 private:
  using Element = QPointer<core::StartupElement>;

  void Start() override;
  void Begin();
  engine::Routine Run();
  std::vector<Element> ActiveElements() const;

  void Track(const core::StartupElement& element);
  void ShowError(const core::StartupElement& element, const std::string& textKey);
  void SendLog();

  engine::Latest m_run;
  std::optional<engine::SceneOperation> m_question;
  bool m_isRetryAsked = false;
  bool m_isLogSent = false;
  bool m_isFirstRun = true;

  bool m_isLoading = true;
  double m_progress = 0;
  double m_initDelay = 0, m_waitTimeBeforeFadingOut = 0, m_fadeOutDuration = 0;
};

}  // namespace portal
