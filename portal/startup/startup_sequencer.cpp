#include "portal/startup/startup_sequencer.h"

#include "core/event_bus.h"
#include "core/log_uploader.h"
#include "core/navigation_events.h"
#include "engine/secrets.h"
#include "net/session_service.h"
#include "shell/neighbours.h"
#include "shell/popup/question.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using core::StartupElement;
using engine::Nothing;
using shell::MobileLocalization;

namespace {

constexpr int SilentRetries = 3;
constexpr double LongestSilence = 10;  // seconds; then the player is asked, however often it was tried
constexpr double LeastProgress = 0.05;
constexpr double LongestFrame = 1.0 / 30;

struct StartupTrackingMeta {
  int Code = 0;
  std::string UserID;
  FIELDS(Code, UserID)
};

double Now() { return engine::Loop::Current().RealTime(); }

// A pause that costs no frame when it is 0.
engine::When Pause(double seconds) {
  const double end = engine::Loop::Current().PlayTime() + seconds;
  return engine::When([end] { return engine::Loop::Current().PlayTime() >= end; });
}

}  // namespace

void StartupSequencer::Start() {
  Get<core::UiBus>().On<core::OnRestartAppEvent>(this, [this](const auto&) { Begin(); });
  Begin();
}

void StartupSequencer::Begin() {
  m_run.Stop();
  m_run = Run();
}

std::vector<StartupSequencer::Element> StartupSequencer::ActiveElements() const {
  std::vector<Element> elements;
  for (auto* element : engine::Scenes::AllIn<StartupElement>(InScene()))
    if (element->IsActive()) elements.emplace_back(element);
  return elements;
}

engine::Routine StartupSequencer::Run() {
  const double began = Now();
  Set(m_isLoading, true);
  Set(m_progress, LeastProgress);
  co_await Get<engine::Secrets>().Ready();  // the steps may ask at once who has signed in here
  const auto elements = ActiveElements();
  if (std::exchange(m_isFirstRun, false)) {
    for (const auto& element : elements) engine::Guarded(element->Name(), [&] { element->Prepare(); });
    co_await Pause(m_initDelay);
  }
  for (size_t done = 0; done < elements.size();) {
    const Element& element = elements[done];
    const double start = Now();
    for (int attempt = 0; element; ++attempt) {
      // The bar moves while the steps run; those that take no time share a frame.
      if (attempt > 0 || engine::Loop::Current().SinceFrame() > LongestFrame) co_await engine::EndOfFrame();
      qInfo("[StartupSequencer] Processing element %d / %zu: %s", element->Id(), elements.size(),
            element->Name().c_str());
      const auto ended = co_await engine::Answer<Nothing>([&](engine::Reply<Nothing> reply) {
        const core::StartupRun run(std::move(reply));
        engine::Guarded(element->Name(), [&] { element->Initialize(run); });
      });
      if (ended || !element) break;
      if (attempt == 0) Track(*element);
      if (attempt < SilentRetries && Now() - start < LongestSilence) {
        qInfo("[StartupSequencer] Retry %s attempt %d", element->Name().c_str(), attempt);
        continue;
      }
      ShowError(*element, ended.Code == engine::Status::Aborted ? ended.Error : std::string());
      co_await engine::Until([this] { return m_isRetryAsked; });
    }
    shell::TakeBack(m_question);
    if (element) {
      qInfo("[StartupSequencer] Element completed %d: %s Element time: %.3f seconds.", element->Id(),
            element->Name().c_str(), Now() - start);
      if (element->AutoDestroyOnCompleted()) element->deleteLater();
    }
    Set(m_progress, std::max(LeastProgress, double(++done) / double(elements.size())));
  }

  qInfo("[StartupSequencer] Done! Time to complete: %.3f seconds.", Now() - began);
  Set(m_progress, 1);
  co_await Pause(m_waitTimeBeforeFadingOut);
  Set(m_isLoading, false);
  co_await Pause(m_fadeOutDuration);
  OnStartupSequenceCompleted();
}

void StartupSequencer::Track(const StartupElement& element) {
  // Before the sign-in only the stored name is known, and a guest's opens the account.
  const auto& name = Get<net::SessionService>().Username();
  const StartupTrackingMeta meta{element.Id(), name.empty() ? "Default" : name};
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      "app.open.error", telemetry::TriggerType::Automatic, core::ToJson(meta));
}

void StartupSequencer::ShowError(const StartupElement& element, const std::string& textKey) {
  m_isRetryAsked = false;
  std::string message = MobileLocalization::Get("STARTUP_ERROR", std::to_string(element.Id()));
  if (!textKey.empty()) message = MobileLocalization::Get(textKey) + "\n\n" + message;
  m_question = shell::Ask({.title = "POPUP_ERROR_TITLE",
                           .description = message,
                           .success = "LOADER_CONNECTION_PROBLEMS_RETRY",
                           .SuccessAction = {this, [this] { m_isRetryAsked = true; }}});
  m_question->Then(this, [this] {
    if (!m_isLogSent) SendLog();  // its end may take the popup away, which must be there by then
  });
}

void StartupSequencer::SendLog() {
  auto* uploader = Find<core::ILogUploader>();
  if (!uploader) return;
  m_isLogSent = true;
  uploader->SendLog("AUTO-LOG", {this, [this](const engine::Result<Nothing>& answer) {
                                   // Only a success runs the step again by itself: else the two could fail in turns
                                   // for ever.
                                   m_isLogSent = answer.Ok;
                                   if (answer) m_isRetryAsked = true;
                                   if (auto* toasts = Find<shell::IToasts>())
                                     toasts->ShowToast(answer ? MobileLocalization::Get("LOG_UPLOAD_OK")
                                                              : MobileLocalization::Get("LOG_UPLOAD_ERROR"),
                                                       answer.Ok);
                                 }});
}

}  // namespace portal
