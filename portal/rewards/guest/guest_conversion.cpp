#include "portal/rewards/guest/guest_conversion.h"

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/ask.h"
#include "login/new_accounts.h"
#include "login/patience.h"
#include "login/providers/provider_identity.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "net/register_service.h"
#include "portal/events.h"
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

// A line that fails for good is Cancelled, too.
constexpr const char* StaysGuest = "The guest plays on";

bool Holds(const std::string& text, const char* part) { return text.find(part) != text.npos; }

login::RememberedAccount::Account AccountOf(bool byFacebook, const Identity& person) {
  return {.Type = byFacebook ? UserSessionData::LOGINTYPE_FB : UserSessionData::LOGINTYPE_GO,
          .Username = person.Name,
          .Password = person.Token,
          .UserId = person.UserId,
          .Email = person.Email};
}

quillongames::api::login::LoginRequest LoginOf(bool byFacebook, const Identity& person) {
  quillongames::api::login::LoginRequest request;
  if (!byFacebook) {
    request.mutable_login_google()->set_token(person.Token);
    return request;
  }
  request.mutable_login_facebook()->set_token(person.Token);
  request.mutable_login_facebook()->set_id(person.UserId);
  request.mutable_login_facebook()->set_name(person.Name);
  return request;
}

void Cover(bool is) {
  engine::App::Current().Get<core::UiBus>().Send(shell::BlockingScreenEvents::OnShowBlockScreen{.screenStatus = is});
}

bool IsInGame() {
  const auto* lobby = TheLobbyController::Instance();
  return lobby && lobby->CurrentGame();
}

}  // namespace

GuestConversion::GuestConversion() {
  Get<login::NewAccounts>().OnConverted.Add(this, [this] { m_late = BeginAnew(); });
  Get<core::UiBus>().On<OnSessionFinished>(this, [this](const auto&) { m_late.Stop(); });
}

engine::Routine GuestConversion::BeginAnew() {
  co_await engine::Until(TheLobbyController::IsAtHome);
  Get<core::UiBus>().Send(OnSessionFinished());
  Get<core::GameManager>().ReLaunchApp();
}

std::string GuestConversion::TrackEventName(const std::string& loginType) {
  return loginType == UserSessionData::LOGINTYPE_FB ? "app.register.link_facebook" : "app.register.link_google";
}

engine::Routine GuestConversion::AskGame(engine::Reply<bool> mayGo) {
  if (IsInGame())
    Get<core::UiBus>().Send(OnCheckPendingActionsToJoinGame{{this, [mayGo](bool is) { mayGo.Succeed(is); }}, true});
  else
    mayGo.Succeed(true);
  co_return;
}

engine::Routine GuestConversion::SignUp() {
  const auto mayGo = co_await engine::Ask(*this, &GuestConversion::AskGame);
  if (mayGo.Data) Get<core::INavigationService>().LoadScene(core::SceneUtils::GuestToUserScene);
}

engine::Routine GuestConversion::Start(std::string loginType, engine::Reply<TypeConnect> reply) {
  const auto mayGo = co_await engine::Ask(*this, &GuestConversion::AskGame);
  if (!mayGo.Data) {
    reply.Fail(engine::Status::Cancelled, "The guest stays in the game");
    co_return;
  }
  const bool byFacebook = loginType == UserSessionData::LOGINTYPE_FB;
  auto& bus = Get<core::UiBus>();
  Cover(true);
  bus.Send(shell::ConnectStarted());
  const auto person = co_await engine::Ask(*this, &GuestConversion::Identify, byFacebook);
  auto ended = Result<TypeConnect>::Failure(person.Code, person.Error);
  if (person) ended = co_await engine::Ask(*this, &GuestConversion::Convert, byFacebook, person.Data);
  bus.Send(shell::ConnectCompleted());
  Cover(false);

  const bool isKnown = person && Holds(ended.Error, byFacebook ? "already connected" : "already used");
  if (isKnown) {
    ended = co_await engine::Ask(*this, &GuestConversion::GoOnAs, loginType, person.Data);
    if (!ended) Get<login::ProviderIdentity>().SignOut();  // the guest plays on, and is nobody there
    if (ended.Error == StaysGuest) {
      reply(ended);
      co_return;
    }
  }
  if (!ended) {
    qWarning("A guest could not become a player by %s: %s", loginType.c_str(), ended.Error.c_str());
    const bool isEmailTaken = Holds(ended.Error, "Duplicate entry") && Holds(ended.Error, "for key 'email'");
    // A game may have been left for it, with what lay there.
    const char* failed = isKnown ? "SOMETHING_WRONG"_text : shell::WhyNot(ended, "CONNECT_FAILED"_text);
    shell::Toast(isEmailTaken ? "CONNECT_EMAIL_TAKEN"_text : failed, false);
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
  if (!byFacebook) {
    Get<login::ProviderIdentity>().AskGoogle(std::move(reply));
    co_return;
  }
  auto person = co_await engine::Ask(&login::ProviderIdentity::AskFacebook, std::vector<std::string>{"public_profile"});
  if (person) {
    const auto data = co_await engine::Ask(&login::ProviderIdentity::AskFacebookData, "name");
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
               : registration.ConvertGuestGoogle(guest, person.Name, person.Token, person.UserId, answer);
  };
  const auto account = AccountOf(byFacebook, person);
  const auto converted = co_await Answer<net::OnConvertGuestEvent>([&](const auto& answer) {
    Get<login::NewAccounts>().Convert(account, ask, Get<login::Patience>().Limit(answer));
  });
  converted ? reply.Succeed(TypeConnect::ConvertGuest) : reply.Fail(converted);
}

engine::Routine GuestConversion::GoOnAs(std::string company, Identity person, engine::Reply<TypeConnect> reply) {
  const bool byFacebook = company == UserSessionData::LOGINTYPE_FB;
  const shell::QuestionModel model{.title = company,
                                   .description = "CONNECT_KNOWN"_text,
                                   .decline = "NO"_text,
                                   .success = "YES"_text,
                                   .prefersDecline = true};
  auto question = shell::Question(this, model);
  const auto goes = co_await question;
  auto ready = Result<engine::Nothing>::Failure(engine::Status::Cancelled, StaysGuest);
  if (goes.Data == shell::PopupAnswer::Success)
    ready = co_await engine::Ask(*this, &GuestConversion::LeaveGame, byFacebook, person);
  if (!ready) {
    reply.Fail(ready);
    co_return;
  }
  Cover(true);
  const auto entered = co_await Answer<net::OnLoginEvent>([&](const auto& answer) {
    auto& login = Get<net::LoginService>();
    const auto limited = Get<login::Patience>().Limit(answer);
    byFacebook ? login.LoginFacebook(person.UserId, person.Name, person.Token, limited)
               : login.LoginGoogle(person.Token, limited);
  });
  Cover(false);
  entered ? reply.Succeed(TypeConnect::Login) : reply.Fail(entered);
}

engine::Routine GuestConversion::LeaveGame(bool byFacebook, Identity person, engine::Reply<engine::Nothing> reply) {
  if (!IsInGame()) {
    reply.Succeed({});
    co_return;
  }
  Cover(true);
  const auto known = co_await Answer<std::string>([&](const auto& answer) {
    Get<net::LoginService>().AskWhose(LoginOf(byFacebook, person), Get<login::Patience>().Limit(answer));
  });
  Cover(false);
  if (!known) {
    reply.Fail(known);
    co_return;
  }
  const auto leaves = co_await Answer<bool>([&](const engine::Reply<bool>& answer) {
    Get<core::UiBus>().Send(OnCheckPendingActionsToJoinGame{{this, [answer](bool is) { answer.Succeed(is); }}});
  });
  if (!leaves.Data) {
    reply.Fail(engine::Status::Cancelled, StaysGuest);
    co_return;
  }
  if (IsInGame())
    co_await Answer<engine::Nothing>([](const engine::Reply<engine::Nothing>& closed) {
      TheLobbyController::Instance()->CloseCurrentGame([closed] { closed.Succeed({}); });
    });
  reply.Succeed({});
}

void GuestConversion::Remember(const std::string& loginType, const Identity& person) {
  const bool byFacebook = loginType == UserSessionData::LOGINTYPE_FB;
  Get<UserSessionData>().UserLinks.emplace(byFacebook ? UserLinkPlatforms::Facebook : UserLinkPlatforms::Google,
                                           person.UserId);
  Get<login::RememberedAccount>().Store(AccountOf(byFacebook, person));
}

}  // namespace portal
