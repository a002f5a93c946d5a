#include "portal/rewards/guest/guest_conversion.h"

#include "core/event_bus.h"
#include "login/new_accounts.h"
#include "login/patience.h"
#include "login/providers/provider_identity.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "net/register_service.h"
#include "profile/user_session_data.h"
#include "shell/notices/toast.h"
#include "shell/portal_events.h"
#include "shell/screen_events.h"
#include "shell/texts/mobile_localization.h"

namespace portal {

using engine::Answer, engine::Identity, engine::Result;
using shell::operator""_text;
using profile::UserLinkPlatforms, profile::UserSessionData;

namespace {

bool Holds(const std::string& text, const char* part) { return text.find(part) != text.npos; }

login::RememberedAccount::Account AccountOf(bool byFacebook, const Identity& person) {
  return {.Type = byFacebook ? UserSessionData::LOGINTYPE_FB : UserSessionData::LOGINTYPE_GO,
          .Username = person.Name,
          .Password = person.Token,
          .UserId = person.UserId,
          .Email = person.Email};
}

}  // namespace

std::string GuestConversion::TrackEventName(const std::string& loginType) {
  return loginType == UserSessionData::LOGINTYPE_FB ? "app.register.link_facebook" : "app.register.link_google";
}

engine::Routine GuestConversion::Start(std::string loginType, engine::Reply<TypeConnect> reply) {
  const bool byFacebook = loginType == UserSessionData::LOGINTYPE_FB;
  auto& bus = Get<core::UiBus>();
  bus.Send(shell::BlockingScreenEvents::OnShowBlockScreen{.screenStatus = true});
  bus.Send(shell::ConnectStarted());

  const auto person = co_await Answer<Identity>([&](const auto& answer) { Identify(byFacebook, answer); });
  auto ended = Result<TypeConnect>::Failure(person.Code, person.Error);
  if (person)
    ended = co_await Answer<TypeConnect>([&](const auto& answer) { Convert(byFacebook, person.Data, answer); });
  if (ended) {
    Remember(loginType, person.Data);
    shell::Toast(byFacebook ? "CONNECT_FB_SUCCESS"_text : "CONNECT_GO_SUCCESS"_text, true);
  } else {
    qWarning("A guest could not become a player by %s: %s", loginType.c_str(), ended.Error.c_str());
    const bool isEmailTaken = Holds(ended.Error, "Duplicate entry") && Holds(ended.Error, "for key 'email'");
    shell::Toast(isEmailTaken ? "CONNECT_EMAIL_TAKEN"_text : "CONNECT_FAILED"_text, false);
  }

  bus.Send(shell::BlockingScreenEvents::OnShowBlockScreen{});
  bus.Send(shell::ConnectCompleted());
  reply(ended);
}

engine::Routine GuestConversion::Identify(bool byFacebook, engine::Reply<Identity> reply) {
  auto& companies = Get<login::ProviderIdentity>();
  if (!byFacebook) {
    companies.AskGoogle(std::move(reply));
    co_return;
  }
  auto person =
      co_await Answer<Identity>([&](const auto& answer) { companies.AskFacebook({"public_profile"}, answer); });
  if (person) {
    const auto data =
        co_await Answer<login::FacebookData>([&](const auto& answer) { companies.AskFacebookData("name", answer); });
    if (!data) {
      reply.Fail(data.Code, data.Error);
      co_return;
    }
    person.Data.Name = data.Data.Name;
  }
  reply(person);
}

engine::Routine GuestConversion::Convert(bool byFacebook, Identity person, engine::Reply<TypeConnect> reply) {
  const auto ask = [byFacebook, person](const net::RegisterService::Converted& answer) {
    auto& app = engine::App::Current();
    const auto remembered = app.Get<login::RememberedAccount>().Read();
    const net::RegisterService::Guest guest{remembered.Username, remembered.Password};
    auto& registration = app.Get<net::RegisterService>();
    byFacebook ? registration.ConvertGuestFacebook(guest, person.Name, person.Token, person.UserId, answer)
               : registration.ConvertGuestGoogle(guest, person.Name, person.Token, answer);
  };
  const auto account = AccountOf(byFacebook, person);
  const auto converted = co_await Answer<net::OnConvertGuestEvent>([&](const auto& answer) {
    Get<login::NewAccounts>().Convert(account, ask, Get<login::Patience>().Limit(answer));
  });
  const bool isKnown = Holds(converted.Error, byFacebook ? "already connected" : "already used");
  if (converted || !isKnown) {
    converted ? reply.Succeed(TypeConnect::ConvertGuest) : reply.Fail(converted.Code, converted.Error);
    co_return;
  }
  const auto entered = co_await Answer<net::OnLoginEvent>([&](const auto& answer) {
    auto& login = Get<net::LoginService>();
    const auto limited = Get<login::Patience>().Limit(answer);
    byFacebook ? login.LoginFacebook(person.UserId, person.Name, person.Token, limited)
               : login.LoginGoogle(person.Token, limited);
  });
  entered ? reply.Succeed(TypeConnect::Login) : reply.Fail(entered.Code, entered.Error);
}

void GuestConversion::Remember(const std::string& loginType, const Identity& person) {
  const bool byFacebook = loginType == UserSessionData::LOGINTYPE_FB;
  Get<UserSessionData>().UserLinks.emplace(byFacebook ? UserLinkPlatforms::Facebook : UserLinkPlatforms::Google,
                                           person.UserId);
  Get<login::RememberedAccount>().Store(AccountOf(byFacebook, person));
}

}  // namespace portal
