#include "slots/platform/platform.h"

#include <QtCore/QUuid>

#include "content/end_points_configuration.h"
#include "core/event_bus.h"
#include "engine/device.h"
#include "engine/system.h"
#include "engine/web_form.h"
#include "login/klavion/klavion_login.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "shell/texts/mobile_localization.h"
#include "slots/platform/account.h"

namespace slots {
namespace {

using engine::Answer, engine::Status;

constexpr int NoSession = 1;                    // the platform has forgotten the player
constexpr double Pauses[] = {0.5, 1, 2, 4, 0};  // seconds after each attempt that nobody answered

struct Envelope {
  int32_t ResultCode = 0, ResultSubCode = 0;
  FIELDS(ResultCode, ResultSubCode)
};

}  // namespace

// The platform likes to know when nobody looks at it. The session stays: play goes on when the app is back.
Platform::Platform() {
  Get<engine::System>().OnPause(this, [this](bool isPaused) {
    if (isPaused && !Who().Id.empty()) Ask(CloseGame{}, {});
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
  if (const auto& login = platform.LoginResponse) {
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
  const auto entering = *m_entering;
  co_await entering;
}

engine::Routine Platform::Enter() {
  co_await SignedIn();
  const std::string session = Who().Id;
  if (session.empty() || session == m_greeted) co_return;
  const GetBrandUserLoginInformation call{Get<shell::MobileLocalization>().GetCurrentLanguageKlavionFormat()};
  const auto told = co_await Answer<GetBrandUserLoginInformation::Answer>(
      [&](engine::Reply<GetBrandUserLoginInformation::Answer> reply) { Ask(call, std::move(reply)); });
  if (!told) co_return;
  m_greeted = Who().Id;
  Get<Account>().Take(told.Data);
}

engine::Routine Platform::SignedIn() {
  if (!Who().Id.empty()) co_return;
  if (!m_signingIn || m_signingIn->IsDone()) m_signingIn = SignIn();
  const auto signingIn = *m_signingIn;
  co_await signingIn;
}

engine::Routine Platform::SignIn() {
  co_await Answer<engine::Nothing>([](engine::Reply<engine::Nothing> reply) {
    Get<login::MobileDirectorLoginKlavionController>().LoginKlavion(std::move(reply));
  });
}

engine::Routine Platform::Send(Form form, engine::Reply<std::string> reply) {
  const std::string address = Get<content::EndPointsConfiguration>().klavionProdURL + form.Path;
  Status code = Status::Unavailable;
  std::string error = "nobody answers";
  for (const double pause : Pauses) {
    co_await SignedIn();
    const engine::WebPairs fields = form.Fields(Who());
    const auto answer = co_await Answer<engine::WebAnswer>([&](engine::Reply<engine::WebAnswer> answered) {
      const engine::WebOptions options{.Headers = {{"x-call-id", form.Wish}}};
      if (form.IsGet)
        Get<engine::Web>().Get(address + engine::Encoded(fields), std::move(answered), options);
      else
        Get<engine::Web>().PostForm(address, fields, std::move(answered), options);
    });
    Envelope envelope;
    if (answer && core::FromJson(answer.Data.Body, envelope)) {
      if (!envelope.ResultCode) {
        reply.Succeed(answer.Data.Body);
        co_return;
      }
      if (envelope.ResultCode != NoSession) {
        reply.Fail(Status::FailedPrecondition, "code " + std::to_string(envelope.ResultCode));
        co_return;
      }
      Get<login::KlavionService>().LoginResponse.reset();
      continue;
    }
    code = answer ? Status::DataLoss : answer.Code;
    error = answer ? "it is no JSON object" : answer.Error;
    if (pause > 0) co_await engine::RealSeconds(pause);
  }
  reply.Fail(code, error);
}

void Platform::ShowChips(int64_t chips) { Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = chips}); }

}  // namespace slots
