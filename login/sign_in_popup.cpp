#include "login/sign_in_popup.h"

#include "core/game_manager.h"
#include "engine/preferences.h"
#include "shell/popup/news.h"
#include "shell/popup/question.h"

namespace login {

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

void SignInPopup::Show(const char* title, const std::string& text) {
  Close();
  m_popup = shell::Ask({.title = title, .description = text, .success = "POK_OK"});
}

void SignInPopup::Close() { shell::TakeBack(m_popup); }

}  // namespace login
