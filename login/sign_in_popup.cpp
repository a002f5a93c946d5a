#include "login/sign_in_popup.h"

#include "core/game_manager.h"
#include "core/navigation.h"
#include "engine/preferences.h"
#include "shell/popup/news.h"
#include "shell/popup/question_controller.h"

namespace login {

void SignInPopup::ShowInfo(const std::string& text) {
  Show({.title = "INFORMATION", .description = text, .mainButtonText = "POK_OK"});
}
void SignInPopup::ShowInfoOnce(const std::string& text) {
  if (WasTold(text)) return;
  NoteTold(text);
  ShowInfo(text);
}
void SignInPopup::ShowInfoOnceAtHome(const std::string& text) {
  if (WasTold(text)) return;
  const auto isAtHome = [this] { return Get<core::GameManager>().GameState() == core::GameState::MainLobby; };
  Get<shell::News>().Show<shell::QuestionController>(this,
                                                     {.title = "INFORMATION",
                                                      .description = text,
                                                      .success = "POK_OK",
                                                      .SuccessAction = {this, [this, text] { NoteTold(text); }}},
                                                     {.Once = text, .When = isAtHome});
}
bool SignInPopup::WasTold(const std::string& text) const { return Get<engine::Preferences>().GetBool("TOLD_" + text); }
void SignInPopup::NoteTold(const std::string& text) {
  auto& preferences = Get<engine::Preferences>();
  preferences.SetBool("TOLD_" + text, true);
  preferences.Save();
}
void SignInPopup::ShowError(const std::string& text) {
  Show({.title = "POPUP_ERROR_TITLE", .description = text, .mainButtonText = "POK_OK"});
}
void SignInPopup::Show(shell::PopupModel model) {
  m_model = std::move(model);
  m_isWanted = true;
  if (IsOpen()) return m_popup->Given(m_model);
  if (std::exchange(m_isOpening, true)) return;
  const auto operation =
      Get<core::INavigationService>().LoadScene(core::SceneUtils::PopupScene, [this](engine::Scene& scene) {
        m_popup = engine::Scenes::FindIn<shell::PopupController>(&scene);
        if (m_popup) m_popup->Given(m_model);
      });
  operation.Then(this, [this] {
    m_isOpening = false;
    if (!m_isWanted) Close();
  });
}

void SignInPopup::Close() {
  m_isWanted = false;
  if (m_popup) m_popup->Unload();
}

}  // namespace login
