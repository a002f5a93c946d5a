#pragma once
#include <string>

#include "login/providers/provider_identity.h"
#include "net/login_event.h"
#include "profile/user_session_data.h"

namespace login {

// Signs the player in with an account of another company, and has the device remember it. One class for each company.
class ProviderLogin : public engine::Service {
 public:
  struct Company {
    const char* Name;  // UserSessionData::LOGINTYPE_…
    profile::UserLinkPlatforms Link;
    const char* IdentityErrorKey;  // the player turned back there, or the company did not answer
    const char* LoginErrorKey;     // the portal refused
  };

  // Answers once; a failure's text is the key of what to tell the player. An automatic sign-in goes by what the device
  // remembers. A failure leaves that alone.
  engine::Routine Login(bool isAutomatic, engine::Reply<engine::Nothing> reply);

  const Company& Where() const { return m_company; }

 protected:
  using Identified = engine::Reply<engine::Identity>;
  using LoggedIn = engine::Reply<net::OnLoginEvent>;

  explicit ProviderLogin(const Company& company) : m_company(company) {}
  virtual void Identify(bool isAutomatic, Identified reply) = 0;
  virtual void LogInto(const engine::Identity& person, LoggedIn reply) = 0;
  // A sign-in that the portal finds outdated is worth one more, which asks the player.
  virtual bool Renew() { return false; }

  engine::Identity Remembered() const;
  // The company's own screen comes up or goes.
  void TrackScreenViews(bool isOpen);

 private:
  void Remember(const engine::Identity& person);

  const Company m_company;
};

class MobileDirectorLoginFacebookController : public ProviderLogin {
 public:
  MobileDirectorLoginFacebookController();

 private:
  void Identify(bool isAutomatic, Identified reply) override;
  void LogInto(const engine::Identity& person, LoggedIn reply) override;
  engine::Routine AskPlayer(Identified reply);
};

class MobileDirectorLoginGoogleController : public ProviderLogin {
 public:
  MobileDirectorLoginGoogleController();

 private:
  void Identify(bool isAutomatic, Identified reply) override;
  void LogInto(const engine::Identity& person, LoggedIn reply) override;
  bool Renew() override;
};

// Only where the device offers it.
class MobileDirectorLoginAppleSignInController : public ProviderLogin {
 public:
  MobileDirectorLoginAppleSignInController();

 private:
  void Identify(bool isAutomatic, Identified reply) override;
  void LogInto(const engine::Identity& person, LoggedIn reply) override;
};

// The one for a remembered account's type; none for an account here.
ProviderLogin* ProviderLoginOf(const std::string& loginType);

}  // namespace login
