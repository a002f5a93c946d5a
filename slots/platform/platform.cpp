#include "slots/platform/platform.h"

#include <QtCore/QUuid>

#include "content/end_points_configuration.h"
#include "engine/web_form.h"
#include "login/klavion/klavion_login.h"

namespace slots {
namespace {

using engine::Answer, engine::Status;

constexpr const char* Version = "1";
constexpr int NoSession = 1;                    // the platform has forgotten the player
constexpr double Pauses[] = {0.5, 1, 2, 4, 0};  // seconds after each attempt that nobody answered

struct Envelope {
  int32_t ResultCode = 0, ResultSubCode = 0;
  FIELDS(ResultCode, ResultSubCode)
};

}  // namespace

Platform::Wish Platform::NewWish() { return QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString(); }

bool Platform::IsInDoubt(Status failure) { return failure != Status::FailedPrecondition; }

Session Platform::Who() {
  const auto& login = Get<login::KlavionService>().LoginResponse;
  return {.Id = login ? login->SessionId : std::string(), .Version = Version};
}

engine::Routine Platform::Ready() {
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
    co_await Ready();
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

}  // namespace slots
