#pragma once
#include <QtCore/QPointer>
#include <string>

#include "engine/app.h"
#include "shell/popup/popup_controller.h"

namespace login {

// A word to the player over whatever the sign-in shows. There is one at a time: a new one takes the other's place.
class SignInPopup : public engine::Service {
 public:
  // Texts are keys.
  void ShowInfo(const std::string& text);
  void ShowInfoOnce(const std::string& text);  // on this device
  void ShowInfoOnceAtHome(const std::string& text);
  void ShowError(const std::string& text);
  void Close();
  // Also while it goes out.
  bool IsThere() const { return m_popup; }

 private:
  bool IsOpen() const { return m_popup && !m_popup->IsClosing(); }
  void Show(shell::PopupModel model);
  bool WasTold(const std::string& text) const;
  void NoteTold(const std::string& text);

  shell::PopupModel m_model;
  bool m_isWanted = false;
  bool m_isOpening = false;
  QPointer<shell::PopupController> m_popup;
};

}  // namespace login
