#pragma once
#include "login/screens/account_form.h"
#include "login/screens/mobile_controller.h"
#include "quillongames/api/login/recovery.pb.h"

namespace login {

// Takes the new password of a player whom the portal's letter has brought here.
class MobileResetPasswordController : public MobileScreen<IMobileResetPasswordController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int strength MEMBER m_strength NOTIFY changed)  // of the password so far, 1 to 5
  Q_PROPERTY(bool canReset MEMBER m_canReset NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

  void Show(bool pShow, bool pHidden, bool pSilent) override;

 private:
  void Init() override;
  void Reset();
  engine::Routine Send(std::string password);
  void OnReset(const std::string& password,
               const engine::Result<quillongames::api::login::ResetPasswordResponse>& answer);

  AccountForm* m_form = nullptr;
  std::string m_token;
  int m_strength = 1;
  bool m_canReset = true;
};

// What is wrong with a new password that was written twice: a text's key, or null.
const char* ProblemOfNewPassword(const std::string& password, const std::string& repeated);

}  // namespace login
