#include "slots/platform/platform.h"

#include <QtCore/QUuid>

#include "content/end_points_configuration.h"
#include "core/event_bus.h"
#include "engine/ask.h"
#include "engine/device.h"
#include "engine/system.h"
#include "engine/web_form.h"
#include "login/klavion/klavion_login.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "shell/texts/mobile_localization.h"
#include "slots/platform/account.h"
#include "slots/platform/current_tracking.h"

namespace slots {
namespace {

using engine::Answer, engine::Status;

constexpr int NoSession = 1;                 // the platform has forgotten the player
constexpr size_t MostRepetitions = 3;        // of a refused call
constexpr double Pauses[] = {0.5, 1, 2, 4};  // seconds before a call is repeated that nobody answered

// "/SlotServer/GetLobby/" is asked for by a GetLobbyRequest.
std::string RequestOf(std::string path) {
  while (path.ends_with('/') || path.ends_with('?')) path.pop_back();
  return path.substr(path.rfind('/') + 1) + "Request";
}

struct Envelope {
  int32_t ResultCode = 0, ResultSubCode = 0;
  FIELDS(ResultCode, ResultSubCode)
};

}  // namespace

// The platform likes to know when nobody looks at it. The session stays: play goes on when the app is back.
Platform::Platform() {
  const auto tellAway = [this] {
    if (!Who().Id.empty()) Ask(CloseGame{}, {});
  };
  auto& system = Get<engine::System>();
  system.OnPause(this, [tellAway](bool isPaused) {
    if (isPaused) tellAway();
  });
  system.OnQuit(this, tellAway);
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    ++m_players;
    m_signingIn.reset();
    m_entering.reset();
    m_unanswered.clear();
  });
}

Platform::Wish Platform::NewWish() { return QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString(); }

bool Platform::IsInDoubt(Status failure) { return failure != Status::FailedPrecondition; }

Session Platform::Who() {
  const auto& platform = Get<login::KlavionService>();
  Session who{.Token = Get<net::SessionService>().Token(),
              .DeviceId = Get<engine::Device>().Id(),
              .Brand = login::KlavionService::BrandId,
              .Platform = login::KlavionService::PlatformId};
  if (const auto& login = platform.LoginResponse; login && !login->ResultSubCode) {  // else refused, whatever it says
    who.Id = login->SessionId;
    who.Version = login->ServerVersion;
  }
  if (const auto& user = platform.AccountResponse) {
    who.UserId = user->PublicUserId;
    who.PublicId = user->PublicId;
    who.LevelName = user->CurrentLevelName;
  }
  return who;
}

engine::Routine Platform::Ready() {
  if (!m_entering || m_entering->IsDone()) m_entering = Enter();
  co_await engine::Routine(*m_entering);
}

engine::Routine Platform::Enter() {
  const CurrentTracking::Stage entering("init.zentrelsdk");
  co_await SignedIn();
  const std::string session = Who().Id;
  if (session.empty() || session == m_greeted) co_return;
  const GetBrandUserLoginInformation call{Get<shell::MobileLocalization>().GetCurrentLanguageKlavionFormat()};
  auto told = co_await Ask(call);
  if (!told) co_return;
  m_greeted = Who().Id;
  if (call.locale != Get<shell::MobileLocalization>().GetCurrentLanguageKlavionFormat())
    told.Data.resultLocales.reset();  // LocaleTexts asks for the new ones
  Get<Account>().Take(told.Data);
}

engine::Routine Platform::SignedIn() {
  if (!Who().Id.empty()) co_return;
  if (!m_signingIn || m_signingIn->IsDone()) m_signingIn = SignIn();
  co_await engine::Routine(*m_signingIn);
}

engine::Routine Platform::SignIn() { co_await engine::Ask(&login::MobileDirectorLoginKlavionController::LoginKlavion); }

engine::Routine Platform::Send(Form form, engine::Reply<std::string> reply) {
  const std::string address = Get<content::EndPointsConfiguration>().klavionProdURL + form.Path;
  const CurrentTracking::Stage asking("klavion." + RequestOf(form.Path)),
      onLine("zentrelnetwork." + RequestOf(form.Path));
  const int players = m_players;
  std::string unknown;  // the last session that the platform had forgotten
  for (size_t refusals = 0, silences = 0;;) {
    co_await SignedIn();
    if (players != m_players) break;
    const Session who = Who();
    const engine::WebPairs fields = form.Fields(who);
    const auto answer = co_await Answer<engine::WebAnswer>([&](engine::Reply<engine::WebAnswer> answered) {
      const engine::WebOptions options{.Headers = {{"x-call-id", form.Wish}}};
      if (form.IsGet)
        Get<engine::Web>().Get(address + engine::Encoded(fields), std::move(answered), options);
      else
        Get<engine::Web>().PostForm(address, fields, std::move(answered), options);
    });
    if (players != m_players) break;
    Envelope envelope;
    const bool isTold = answer && core::FromJson(answer.Data.Body, envelope);
    const int code = envelope.ResultCode;
    if (!isTold || (code == NoSession && who.Id.empty())) {
      if (!isTold) m_unanswered.insert(form.Wish);
      if (silences == std::size(Pauses))
        co_return answer ? reply.Fail(Status::DataLoss, "no answer to this call") : reply.Fail(answer);
      co_await engine::RealSeconds(Pauses[silences++]);
      continue;
    }
    // Whoever isn't known even after signing in anew has not been served; unless an earlier try was.
    bool isKnown = true;
    if (code == NoSession) {
      isKnown = !unknown.empty() && who.Id != unknown && !m_unanswered.contains(form.Wish);
      unknown = who.Id;
      if (Who().Id == who.Id) Get<login::KlavionService>().LoginResponse.reset();
    }
    if (code && refusals++ < MostRepetitions) {
      co_await engine::NextFrame();
      continue;
    }
    if (!isKnown) co_return reply.Fail(Status::Unavailable, "the platform doesn't know the player");
    m_unanswered.erase(form.Wish);
    co_return code ? reply.Fail(Status::FailedPrecondition, "code " + std::to_string(code))
                   : reply.Succeed(answer.Data.Body);
  }
  reply.Fail(Status::Cancelled, "somebody else has signed in");
}

void Platform::ShowChips(int64_t chips) { Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = chips}); }

}  // namespace slots
