/*
 * Leads through the steps of the tutorial that belongs to the scene. Awake picks the tutorial,
 * reads a possible test configuration and listens for signs: opened games, touched buttons, loaded
 * scenes, presses. Happened compares a sign with what the current step waits for, and GoToNextStep
 * moves on or ends it all. Update meanwhile looks for the item that the step points to. Once
 * m_isOver is set no further step begins, even though signs may still arrive while the scene
 * closes.
 */
#include "portal/tutorial/ftue_controller.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/pointer.h"
#include "engine/scenes.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_events.h"
#include "portal/tutorial/ftue_events.h"
#include "shell/scene_management.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {
namespace {

void Track(telemetry::TrackingEvents event) {
  if (event == telemetry::TrackingEvents::none) return;
  const auto time = std::to_string(int64_t(engine::Loop::Current().RealTime()));
  engine::App::Current().Get<telemetry::TrackingService>().TrackEvent(event, {{"time", time}});
}

// Nothing that lies under another screen.
bool CanBeShown(const QQuickItem& item) {
  if (!item.isVisible() || item.width() <= 0) return false;
  return engine::App::Current().Get<shell::SceneManagement>().OpenModulesCount() == 0 ||
         engine::Scenes::FindIn<shell::ModuleController>(engine::Scene::Of(&item));
}

}  // namespace

void FTUEController::Awake() {
  m_tutorial = &TutorialOf(InScene()->Name());
  ReadABTest();
  auto& bus = Get<core::UiBus>();
  // Moves on from whatever step is current, without a look at its Until.
  bus.On<OnGameOpened>(this, [this](const auto&) { GoToNextStep(); });
  bus.On<OnHUDButtonTouched>(this, [this](const auto& touched) { Happened(touched.ButtonId); });
  bus.On<OnFriendsActivityOpened>(this, [this](const auto&) { Happened(FTUEElement::FriendsActivity); });
  bus.On<OnRecentlyPlayedWithOpened>(this, [this](const auto&) { Happened(FTUEElement::RecentlyPlayedWith); });
  Get<engine::Scenes>().OnLoaded(this, [this](const engine::Scene& scene) { Happened(scene.Name()); });
  Get<engine::Pointer>().OnPress(this, [this](QPointF) {
    // A press before the focus has been found doesn't count, so a step can't pass before there was
    // something to see.
    if (m_focus) Happened(FTUEElement::AnyTouch);
  });
  On("BTN_SkipTutorial", [this] { SkipTutorial(); });
}

// Without data, or with data that can't be parsed, m_config stays empty and the tutorial runs with
// its own texts. If several tests have the tutorial's type, the last one holds.
void FTUEController::ReadABTest() {
  const auto& text = Get<content::RemoteService>().RemoteABTestsData();
  content::AbTests tests;
  if (text.empty()) return;
  if (!core::FromJson(text, tests)) return qWarning("FTUE Controller: could not parse remote configuration.");
  for (const auto& test : tests.enabled_tests)
    if (test.id == m_tutorial->Type) m_config = test.config;
}

void FTUEController::SetStep(size_t step) {
  m_currentStep = step;
  const auto& element = Element();
  m_focus = nullptr;
  m_hasFocus = !element.Focus.empty();
  m_isDimmed = element.IsDimmed;
  m_finger = element.Finger;
  // A text from the test replaces the message of every step.
  m_message = QString::fromStdString(m_config && !m_config->text.empty() ? m_config->text : element.Message);
  m_isShown = true;
  Q_EMIT changed();

  Track(element.AnalyticsEvent);
  if (!element.Action.empty())
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(element.Action,
                                                                       telemetry::TriggerType::Automatic);
  // The step before may have ended by the player's act, with its time still running; that
  // countdown must not end this step too.
  m_countdown.Stop();
  if (element.Duration > 0) m_countdown = CountDown(step);
  // The player may be there already.
  const auto isThere = [](const auto& sign) { return engine::App::Current().Get<engine::Scenes>().IsLoaded(sign); };
  // One loaded scene is enough. This can run through several steps in a row, and those passed over
  // are still tracked, as that happens above.
  if (std::any_of(element.Until.begin(), element.Until.end(), isThere)) GoToNextStep();
}

engine::Routine FTUEController::CountDown(size_t step) {
  co_await engine::Seconds(m_tutorial->Elements[step].Duration);
  GoToNextStep();
}

void FTUEController::Happened(const std::string& sign) {
  const auto& until = Element().Until;
  if (std::find(until.begin(), until.end(), sign) != until.end()) GoToNextStep();
}

void FTUEController::GoToNextStep() {
  if (m_isOver) return;
  // With three elements, step 1 leads to step 2, and step 2 to the end.
  if (m_currentStep + 1 < m_tutorial->Elements.size())
    SetStep(m_currentStep + 1);
  else
    EndTutorial();
}

void FTUEController::SkipTutorial() {
  EndTutorial();
  Track(m_tutorial->SkipEvent);
}

void FTUEController::EndTutorial() {
  if (std::exchange(m_isOver, true)) return;
  // Stored before the closing transition, so that leaving the app during it doesn't bring the
  // tutorial back.
  SaveLocalData();
  Close();
}

void FTUEController::SaveLocalData() const {
  auto& preferences = Get<core::PlayerPrefService>();
  preferences.SetInt("FTUE_" + m_tutorial->Type, 1);
  preferences.Save();
}

engine::Routine FTUEController::Close() {
  m_countdown.Stop();
  Set(m_isShown, false);
  co_await engine::Seconds(TRANSITION_DURATION);
  // Comes last, as it unloads the scene this component is in.
  Get<core::INavigationService>().UnloadScene(InScene()->Name());
}

// What is to be shown may come late, and go again.
void FTUEController::Update(double) {
  // Searches again only while the focus is missing or can't be shown. The QPointer turns null when
  // its item is destroyed, which starts the search anew.
  if (m_hasFocus && !m_isOver && !(m_focus && CanBeShown(*m_focus))) {
    m_focus = FindFocus();
    Q_EMIT changed();
  }
}

QQuickItem* FTUEController::FindFocus() const {
  const auto name = QString::fromStdString(Element().Focus);
  for (const auto* scene : Get<engine::Scenes>().Loaded())
    for (auto* item : engine::Scenes::AllIn<QQuickItem>(scene)) {
      if (item->objectName() != name || !CanBeShown(*item)) continue;
      if (!m_config) return item;
      // The test shows one of them only.
      const auto choices = engine::Scenes::AllIn<engine::Control>(item);
      // A place counted from 0: "2" means the third control. Text that is no number gives 0, the
      // first; a place past the end leaves the whole item in focus.
      const auto place = QString::fromStdString(m_config->gameToShow).toUInt();
      return place < choices.size() ? choices[place] : item;
    }
  return nullptr;
}

QQuickItem* FTUEController::Pointed() const {
  // A focus that is a control is pointed at itself; otherwise the finger goes to a control found
  // inside it.
  if (!m_focus || qobject_cast<engine::Control*>(m_focus)) return m_focus;
  return engine::Scenes::FindIn<engine::Control>(m_focus);
}

}  // namespace portal
