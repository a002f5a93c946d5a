#pragma once
#include <functional>
#include <string>

#include "shell/module_controller.h"

namespace portal {

// All that the simple popup shows and does. Texts are keys, or ready to be shown; a button without one is not there.
struct SimplePopupModel {
  std::string Title, Message;
  std::string MainButton, DenyButton;
  std::function<void()> OnMain, OnDeny;  // after the popup has begun to close
  bool StaysOpen = false;                // whatever is pressed

  // Asks for a text; the main button waits until it is long enough.
  bool AsksForText = false;
  std::string Hint, Text;  // Text stands in the field from the start
  int MinCharacters = 0;
  std::function<void(const std::string&)> OnText;
  bool HasCross = false;
  bool IsMainHarmless = false;  // the back key may choose it
};

// The popup for a plain error, a question or a line of text. Whatever it is given replaces all that it was.
class SimplePopupController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString title MEMBER m_title NOTIFY changed)
  Q_PROPERTY(QString message MEMBER m_message NOTIFY changed)
  Q_PROPERTY(QString mainButton MEMBER m_mainButton NOTIFY changed)
  Q_PROPERTY(QString denyButton MEMBER m_denyButton NOTIFY changed)
  Q_PROPERTY(QString hint MEMBER m_hint NOTIFY changed)
  Q_PROPERTY(bool asksForText MEMBER m_asksForText NOTIFY changed)
  Q_PROPERTY(QString text MEMBER m_text NOTIFY changed)
  Q_PROPERTY(bool isTextLongEnough MEMBER m_isTextLongEnough NOTIFY changed)
  Q_PROPERTY(bool hasCross MEMBER m_hasCross NOTIFY changed)
  Q_PROPERTY(bool isMainHarmless MEMBER m_isMainHarmless NOTIFY changed)

 public:
  using ModuleController::ModuleController;
  using Arguments = SimplePopupModel;

  // Also for a popup that is open already.
  void Given(const SimplePopupModel& model);

 private:
  void Awake() override;
  void ShowTexts();
  void SetText(const std::string& text);
  void Press(const std::function<void()>& action);

  SimplePopupModel m_model;
  QString m_text, m_title, m_message, m_mainButton, m_denyButton, m_hint;
  bool m_asksForText = false, m_isTextLongEnough = true, m_hasCross = false, m_isMainHarmless = false;
};

}  // namespace portal
