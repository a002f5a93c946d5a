#pragma once
#include <optional>
#include <string>

#include "engine/app.h"
#include "engine/scenes.h"

namespace login {

// A word to the player over whatever the sign-in shows. There is one at a time: a new one takes the other's place.
class SignInPopup : public engine::Service {
 public:
  // Texts are keys.
  void ShowInfo(const std::string& text) { Show("INFORMATION", text); }
  void ShowInfoOnce(const std::string& text);  // on this device
  void ShowInfoOnceAtHome(const std::string& text);
  void ShowError(const std::string& text) { Show("POPUP_ERROR_TITLE", text); }
  void Close();
  // Also while it goes out.
  bool IsThere() const { return m_popup && m_popup->Loaded(); }

 private:
  void Show(const char* title, const std::string& text);
  bool WasTold(const std::string& text) const;
  void NoteTold(const std::string& text);

  std::optional<engine::SceneOperation> m_popup;
};

}  // namespace login
