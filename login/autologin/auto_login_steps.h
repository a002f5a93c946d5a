#pragma once
#include "core/startup/auto_login_startup_element.h"
#include "engine/routine.h"

// The ways to sign in without a screen. Each answers None where the remembered account is not of its kind.
namespace login {

// An account of the portal's own, and the guest of this device: whoever has never signed in here becomes one.
class AutoLoginVJ_StartupElement : public core::AutoLoginStartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using AutoLoginStartupElement::AutoLoginStartupElement;
  void Initialize(engine::Reply<Ended> callback) override;

 private:
  enum class Way { None, Account, Guest };
  Way WayIn() const;
  engine::Routine LoginVeltrajuegos(engine::Reply<Ended> callback);
  engine::Routine LoginGuest(engine::Reply<Ended> callback);
};

// An account of another company.
class AutoLoginProvider_StartupElement : public core::AutoLoginStartupElement {
  Q_OBJECT
  QML_ANONYMOUS

 public:
  void Initialize(engine::Reply<Ended> callback) override;

 protected:
  AutoLoginProvider_StartupElement(const char* loginType, QObject* parent)
      : AutoLoginStartupElement(parent), m_loginType(loginType) {}

 private:
  const char* const m_loginType;
};
class AutoLoginFacebook_StartupElement : public AutoLoginProvider_StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit AutoLoginFacebook_StartupElement(QObject* parent = nullptr);
};
class AutoLoginGoogle_StartupElement : public AutoLoginProvider_StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit AutoLoginGoogle_StartupElement(QObject* parent = nullptr);
};
class AutoLoginApple_StartupElement : public AutoLoginProvider_StartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  explicit AutoLoginApple_StartupElement(QObject* parent = nullptr);
};

// A link from the portal's letter waits: the player wants a new password, not the old account.
class ResetPassword_StartupElement : public core::AutoLoginStartupElement {
  Q_OBJECT
  QML_ELEMENT

 public:
  using AutoLoginStartupElement::AutoLoginStartupElement;
  void Initialize(engine::Reply<Ended> callback) override;
};

}  // namespace login
