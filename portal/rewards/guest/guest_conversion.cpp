#include "portal/rewards/guest/guest_conversion.h"

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "login/new_accounts.h"
#include "login/patience.h"
#include "login/providers/provider_identity.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "net/register_service.h"
#include "portal/events.h"
#include "portal/lobby/hubs/popups_manager.h"
#include "portal/lobby/neighbours.h"
#include "portal/lobby/the_lobby_controller.h"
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
  const auto cover = [&bus](bool is) { bus.Send(shell::BlockingScreenEvents::OnShowBlockScreen{.screenStatus = is}); };
  cover(true);
  bus.Send(shell::ConnectStarted());
  const auto person = co_await Answer<Identity>([&](const auto& answer) { Identify(byFacebook, answer); });
  auto ended = Result<TypeConnect>::Failure(person.Code, person.Error);
  if (person)
    ended = co_await Answer<TypeConnect>([&](const auto& answer) { Convert(byFacebook, person.Data, answer); });
  bus.Send(shell::ConnectCompleted());
  cover(false);

  if (person && Holds(ended.Error, byFacebook ? "already connected" : "already used")) {
    const auto goes = co_await Answer<bool>([&](const auto& answer) { AskToGoOnAs(loginType, answer); });
    if (!goes.Data) {
      reply.Fail(engine::Status::Cancelled, "The guest plays on");
      co_return;
    }
    cover(true);
    ended = co_await Answer<TypeConnect>([&](const auto& answer) { Enter(byFacebook, person.Data, answer); });
    cover(false);
  }
  if (!ended) {
    qWarning("A guest could not become a player by %s: %s", loginType.c_str(), ended.Error.c_str());
    const bool isEmailTaken = Holds(ended.Error, "Duplicate entry") && Holds(ended.Error, "for key 'email'");
    shell::Toast(isEmailTaken ? "CONNECT_EMAIL_TAKEN"_text : "CONNECT_FAILED"_text, false);
    reply(ended);
    co_return;
  }
  Remember(loginType, person.Data);
  shell::Toast(byFacebook ? "CONNECT_FB_SUCCESS"_text : "CONNECT_GO_SUCCESS"_text, true);
  reply(ended);
  bus.Send(OnSessionFinished());
  Get<core::GameManager>().ReLaunchApp();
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
  converted ? reply.Succeed(TypeConnect::ConvertGuest) : reply.Fail(converted);
}

// An open game is left as the guest, who alone can give up the seat there.
engine::Routine GuestConversion::AskToGoOnAs(std::string company, engine::Reply<bool> reply) {
  const auto goes = co_await Answer<bool>([&](const engine::Reply<bool>& answer) {
    Get<PopupsManager>().Show({.Title = company,
                               .Message = "CONNECT_KNOWN"_text,
                               .MainButton = "YES"_text,
                               .DenyButton = "NO"_text,
                               .OnMain = [answer] { answer.Succeed(true); },
                               .OnDeny = [answer] { answer.Succeed(false); }});
  });
  const auto isInGame = [] {
    const auto* lobby = TheLobbyController::Instance();
    return lobby && lobby->CurrentGame();
  };
  if (goes.Data && isInGame()) {
    const auto leaves = co_await Answer<bool>([&](const engine::Reply<bool>& answer) {
      Get<core::UiBus>().Send(
          OnCheckPendingActionsToJoinGame{{this, [answer](bool leaves) { answer.Succeed(leaves); }}});
    });
    if (!leaves.Data) {
      reply.Succeed(false);
      co_return;
    }
    if (isInGame())
      co_await Answer<engine::Nothing>([](const engine::Reply<engine::Nothing>& closed) {
        TheLobbyController::Instance()->CloseCurrentGame([closed] { closed.Succeed({}); });
      });
  }
  reply.Succeed(goes.Data);
}

engine::Routine GuestConversion::Enter(bool byFacebook, Identity person, engine::Reply<TypeConnect> reply) {
  const auto entered = co_await Answer<net::OnLoginEvent>([&](const auto& answer) {
    auto& login = Get<net::LoginService>();
    const auto limited = Get<login::Patience>().Limit(answer);
    byFacebook ? login.LoginFacebook(person.UserId, person.Name, person.Token, limited)
               : login.LoginGoogle(person.Token, limited);
  });
  entered ? reply.Succeed(TypeConnect::Login) : reply.Fail(entered);
}

void GuestConversion::Remember(const std::string& loginType, const Identity& person) {
  const bool byFacebook = loginType == UserSessionData::LOGINTYPE_FB;
  Get<UserSessionData>().UserLinks.emplace(byFacebook ? UserLinkPlatforms::Facebook : UserLinkPlatforms::Google,
                                           person.UserId);
  Get<login::RememberedAccount>().Store(AccountOf(byFacebook, person));
}

}  // namespace portal
