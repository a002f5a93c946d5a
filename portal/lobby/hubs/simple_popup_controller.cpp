#include "portal/lobby/hubs/simple_popup_controller.h"

#include "core/event_bus.h"
#include "shell/texts/mobile_localization.h"

namespace portal {

void SimplePopupController::Awake() {
  for (const char* yes : {"BTN_Success", "INP_Text"})
    On(yes, [this] {
      Press(m_model.AsksForText ? [tell = m_model.OnText, text = m_text.toStdString()] { tell(text); }
                                : m_model.OnMain);
    });
  On("BTN_Decline", [this] { Press(m_model.OnDeny); });
  On("BTN_Close", [this] { Unload(); });
  On("BTN_ClosePopup", [this] { Unload(); });
  OnText("INP_Text", [this](const std::string& text) { SetText(text); });
  Get<core::UiBus>().On<shell::OnLanguageChanged>(this, [this](const auto&) { ShowTexts(); });
}

void SimplePopupController::Given(const SimplePopupModel& model) {
  m_model = model;
  SetText(model.Text);
  ShowTexts();
}

void SimplePopupController::ShowTexts() {
  const auto text = [](const std::string& key) {
    return QString::fromStdString(shell::MobileLocalization::GetOrText(key));
  };
  m_title = text(m_model.Title);
  m_message = text(m_model.Message);
  m_mainButton = text(m_model.MainButton);
  m_denyButton = text(m_model.DenyButton);
  m_hint = text(m_model.Hint);
  m_asksForText = m_model.AsksForText;
  m_hasCross = m_model.HasCross;
  m_isMainHarmless = m_model.IsMainHarmless || (!m_model.OnMain && !m_model.AsksForText);
  Q_EMIT changed();
}

void SimplePopupController::SetText(const std::string& text) {
  m_text = QString::fromStdString(text);
  m_isTextLongEnough = !m_model.AsksForText || m_text.size() >= m_model.MinCharacters;
  Q_EMIT changed();  // also if the text is as before: the field may show another
}

void SimplePopupController::Press(const std::function<void()>& action) {
  if (IsClosing() || !m_isTextLongEnough) return;
  const auto after = action;  // it may give this popup something else to show
  if (!m_model.StaysOpen) Unload();
  if (after) after();
}

}  // namespace portal
