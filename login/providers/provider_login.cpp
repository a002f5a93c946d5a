#include "login/providers/provider_login.h"

#include "engine/ask.h"
#include "engine/preferences.h"
#include "login/account_problem.h"
#include "login/patience.h"
#include "login/registration_tracking.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "shell/texts/text_table.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace login {

using engine::Answer, engine::Identity, engine::Result;
using profile::UserLinkPlatforms, profile::UserSessionData;
using shell::operator""_text;

engine::Routine ProviderLogin::Login(bool isAutomatic, engine::Reply<engine::Nothing> reply) {
  for (bool mayRenew = true;;) {
    const Result<Identity> person = co_await engine::Ask(*this, &ProviderLogin::Identify, isAutomatic);
    if (!person) {
      qWarning("%s does not tell who the player is: %s", m_company.Name, person.Error.c_str());
      reply.Fail(person.Code, m_company.IdentityErrorKey);
      co_return;
    }
    Get<telemetry::ElapsedTimeTrackingService>().StartElapsedTime("login");
    const net::OnLogin answer = co_await Answer<net::OnLoginEvent>(
        [&](const LoggedIn& loggedIn) { LogInto(person.Data, Get<Patience>().Limit(loggedIn)); });
    if (answer) {
      Remember(person.Data);
      if (answer.Data.IsNewUser) {
        Get<RememberedAccount>().BeginAnew();
        TrackRegistration(person.Data.Name, person.Data.Email, m_company.Name, m_company.Name);
      }
      reply.Succeed({});
      co_return;
    }
    const auto problem = ReadAccountProblem(answer.Error);
    if (problem == AccountProblem::InvalidToken && std::exchange(mayRenew, false) && Renew()) {
      isAutomatic = false;
      continue;
    }
    qWarning("The portal refuses a sign-in by %s: %s", m_company.Name, answer.Error.c_str());
    const bool isTaken = problem == AccountProblem::UserAlreadyExists;
    if (isTaken)
      Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_login_user_exists,
                                                   {{"error", "user already exists"}});
    auto failure = Result<engine::Nothing>::Failure(answer);
    failure.Error = isTaken ? TextKeyOf(problem) : m_company.LoginErrorKey;
    reply(failure);
    co_return;
  }
}

void ProviderLogin::Remember(const Identity& person) {
  Get<RememberedAccount>().Store({.Type = m_company.Name,
                                  .Username = person.Name,
                                  .Password = person.Token,
                                  .UserId = person.UserId,
                                  .Email = person.Email});
  Get<UserSessionData>().UserLinks.emplace(m_company.Link, person.UserId);
}

Identity ProviderLogin::Remembered() const {
  const auto account = Get<RememberedAccount>().Read();
  return {account.UserId, account.Username, account.Email, account.Password};
}

void ProviderLogin::TrackScreenViews(bool isOpen) {
  const std::string company = QString::fromLatin1(m_company.Name).toLower().toStdString();
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      "enter.login." + company + (isOpen ? ".open" : ".close"), telemetry::TriggerType::User);
}

MobileDirectorLoginFacebookController::MobileDirectorLoginFacebookController()
    : ProviderLogin({UserSessionData::LOGINTYPE_FB, UserLinkPlatforms::Facebook, "FACEBOOK_CONNECTION_ERROR"_text,
                     "FACEBOOK_CONNECTION_ERROR"_text}) {}

void MobileDirectorLoginFacebookController::Identify(bool isAutomatic, Identified reply) {
  if (!isAutomatic) {
    AskPlayer(std::move(reply));
    return;
  }
  Identity person = Remembered();
  if (const auto current = Get<engine::FacebookDoor>().Current()) {  // the token may have been renewed
    person.UserId = current->UserId;
    person.Token = current->Token;
  }
  reply.Succeed(std::move(person));
}

engine::Routine MobileDirectorLoginFacebookController::AskPlayer(Identified reply) {
  TrackScreenViews(true);
  Result<Identity> person = co_await engine::Ask(&ProviderIdentity::AskFacebook,
                                                 std::vector<std::string>{"public_profile", "email", "user_friends"});
  TrackScreenViews(false);
  if (!person) {
    reply(person);
    co_return;
  }
  const Result<FacebookData> data =
      co_await engine::Ask(&ProviderIdentity::AskFacebookData, "name,email,friends{name,picture.type(normal)}");
  if (!data) {
    reply.Fail(data.Code, data.Error);
    co_return;
  }
  person.Data.Name = data.Data.Name;
  person.Data.Email = data.Data.Email;
  friends::FacebookFriends::Keep(data.Data.Friends);
  reply(person);
}

void MobileDirectorLoginFacebookController::LogInto(const Identity& person, LoggedIn reply) {
  Get<net::LoginService>().LoginFacebook(person.UserId, person.Name, person.Token, std::move(reply));
}

MobileDirectorLoginGoogleController::MobileDirectorLoginGoogleController()
    : ProviderLogin(
          {UserSessionData::LOGINTYPE_GO, UserLinkPlatforms::Google, "FAIL_LOGIN_1"_text, "FAIL_LOGIN_3"_text}) {}

// Google itself knows whether it has to ask the player.
void MobileDirectorLoginGoogleController::Identify(bool, Identified reply) {
  TrackScreenViews(true);
  Get<ProviderIdentity>().AskGoogle({this, [this, reply](const Result<Identity>& person) {
                                       TrackScreenViews(false);
                                       reply(person);
                                     }});
}

void MobileDirectorLoginGoogleController::LogInto(const Identity& person, LoggedIn reply) {
  Get<net::LoginService>().LoginGoogle(person.Token, std::move(reply));
}

bool MobileDirectorLoginGoogleController::Renew() {
  Get<engine::GoogleDoor>().SignOut();
  return true;
}

MobileDirectorLoginAppleSignInController::MobileDirectorLoginAppleSignInController()
    : ProviderLogin({UserSessionData::LOGINTYPE_AP, UserLinkPlatforms::Apple, "APPLE_CONNECTION_ERROR"_text,
                     "APPLE_CONNECTION_ERROR"_text}) {}

void MobileDirectorLoginAppleSignInController::Identify(bool isAutomatic, Identified reply) {
  isAutomatic ? reply.Succeed(Remembered()) : Get<ProviderIdentity>().AskApple(std::move(reply));
}

void MobileDirectorLoginAppleSignInController::LogInto(const Identity& person, LoggedIn reply) {
  Get<net::LoginService>().LoginApple(person.UserId, person.Token, std::move(reply));
}

ProviderLogin* ProviderLoginOf(const std::string& loginType) {
  auto& app = engine::App::Current();
  if (loginType == UserSessionData::LOGINTYPE_FB) return &app.Get<MobileDirectorLoginFacebookController>();
  if (loginType == UserSessionData::LOGINTYPE_GO) return &app.Get<MobileDirectorLoginGoogleController>();
  if (loginType == UserSessionData::LOGINTYPE_AP) return &app.Get<MobileDirectorLoginAppleSignInController>();
  return nullptr;
}

}  // namespace login
