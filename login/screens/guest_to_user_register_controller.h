#pragma once
#include "login/director/screens.h"
#include "login/screens/register_form.h"
#include "net/login_event.h"
#include "net/register_service.h"
#include "shell/module_controller.h"

namespace login {

// Gives a guest an account of their own, with all that the guest has; from the sign-in it makes a new player's.
class GuestToUserRegisterController : public shell::ModuleController, public IGuestToUserRegisterController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isInSignIn MEMBER m_isInSignIn NOTIFY changed)
  Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)

 public:
  using ModuleController::ModuleController;

  void ShowLoginView(bool loginView) override { Set(m_isInSignIn, loginView); }

 private:
  void Awake() override;
  void Destroyed() override;

  void NextFields();
  void OnRegisterButtonPressed();
  void Convert(const std::string& username, const std::string& password, const std::string& email);
  void Register(const std::string& username, const std::string& password, const std::string& email);
  void OnConvertGuest(const engine::Result<net::OnConvertGuestEvent>& result);
  void OnConverted();
  void OnRegister(const net::OnLogin& result);
  void SetSending(bool isSending);
  void ShowFailure(engine::Status code, const std::string& error);

  RegisterForm* m_form = nullptr;
  bool m_isInSignIn = false;
  bool m_isSending = false;
};

}  // namespace login
