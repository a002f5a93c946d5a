#include "shell/popup/question_controller.h"

#include "core/event_bus.h"
#include "engine/scenes.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"

namespace shell {

void QuestionController::Given(const QuestionModel& model) {
  m_model = model;
  m_wasHeard = IsHeard();
  m_isSmall = model.size == QuestionSize::Small;
  m_isLoading = model.loading;
  m_text = QString::fromStdString(model.text);
  m_prefersDecline = model.prefersDecline;
  m_isBack = model.isBack;
  m_hasCross = bool(model.CloseAction);
  m_isClosedBeside = bool(model.BackgroundCloseAction);
  ShowTexts();
}

void QuestionController::Awake() {
  for (const char* yes : {"BTN_Success", "INP_Text"}) On(yes, [this] { Accept(); });
  On("BTN_Decline", [this] { Answer(m_model.DeclineAction); });
  On("BTN_Close", [this] { Answer(m_model.CloseAction); });
  On("BTN_ClosePopup", [this] { Answer(m_model.BackgroundCloseAction); });
  OnText("INP_Text", [this](const std::string& text) { Set(m_text, QString::fromStdString(text)); });
  Get<core::UiBus>().On<OnLanguageChanged>(this, [this](const auto&) { ShowTexts(); });
  auto& scenes = Get<engine::Scenes>();
  scenes.OnLoaded(this, [this](const auto&) { LookAround(); });
  scenes.OnUnloaded(this, [this](const auto&) { LookAround(); });
}

void QuestionController::ShowTexts() {
  const auto text = [](const std::string& key) { return QString::fromStdString(MobileLocalization::GetOrText(key)); };
  m_title = text(m_model.title);
  m_description = text(m_model.description);
  m_hint = text(m_model.hint);
  m_decline = text(m_model.decline);
  m_success = text(m_model.success);
  Q_EMIT changed();
}

// Screens have come or gone: another question, or whoever asked this one.
void QuestionController::LookAround() {
  const auto* last = engine::Scenes::FindIn<QuestionController>(Get<engine::Scenes>().Named(SceneName));
  const bool wasCovered = std::exchange(m_isCovered, last != this);
  if (wasCovered != m_isCovered) {
    m_isBack = wasCovered;
    Q_EMIT changed();
  }
  const bool isAskedAgain = m_isCovered && last->m_title == m_title && last->m_description == m_description;
  if (isAskedAgain || (m_wasHeard && !IsHeard())) Unload();
}

bool QuestionController::IsHeard() const {
  return m_model.DeclineAction || m_model.SuccessAction || m_model.TextAction || m_model.CloseAction ||
         m_model.BackgroundCloseAction;
}

void QuestionController::Accept() {
  if (m_model.hint.empty()) return Answer(m_model.SuccessAction);
  if (m_text.isEmpty()) return;
  Answer({&Get<SceneManagement>(), [tell = m_model.TextAction, text = m_text.toStdString()]() mutable { tell(text); }});
}

// Closes also if nobody hears it any more.
void QuestionController::Answer(Callback<> action) {
  if (IsClosing() || m_isDeaf) return;
  if (m_model.staysOpen) return action();
  OnModuleClosed(&Get<SceneManagement>(), [action]() mutable { action(); });
  Unload();
}

}  // namespace shell
