#include "tables/popups/in_game_popup_controller.h"

#include "core/event_bus.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"

namespace tables {

void InGamePopupController::Given(const InGamePopupModel& model) {
  m_model = model;
  m_isSmall = model.size == InGamePopupSize::Small;
  m_isLoading = model.loading;
  m_prefersDecline = model.prefersDecline;
  m_hasCross = bool(model.CloseAction);
  m_isClosedBeside = bool(model.BackgroundCloseAction);
  ShowTexts();
}

void InGamePopupController::Awake() {
  On("BTN_Success", [this] { Answer(m_model.SuccessAction); });
  On("BTN_Decline", [this] { Answer(m_model.DeclineAction); });
  On("BTN_Close", [this] { Answer(m_model.CloseAction); });
  On("BTN_ClosePopup", [this] { Answer(m_model.BackgroundCloseAction); });
  Get<core::UiBus>().On<shell::OnLanguageChanged>(this, [this](const auto&) { ShowTexts(); });
}

void InGamePopupController::ShowTexts() {
  const auto text = [](const std::string& key) {
    return QString::fromStdString(shell::MobileLocalization::GetOrText(key));
  };
  m_title = text(m_model.title);
  m_description = text(m_model.description);
  m_decline = m_model.DeclineAction ? text(m_model.decline) : QString();
  m_success = m_model.SuccessAction ? text(m_model.success) : QString();
  Q_EMIT changed();
}

// Closes also if nobody hears it any more.
void InGamePopupController::Answer(shell::Callback<> action) {
  if (IsClosing()) return;
  OnModuleClosed(&Get<shell::SceneManagement>(), [action]() mutable { action(); });
  Unload();
}

}  // namespace tables
