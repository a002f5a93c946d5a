#include "net/login_event.h"

#include <QtCore/QDebug>

#include "net/any.h"
#include "net/session_service.h"
#include "quillongames/api/profile/profile.pb.h"

namespace net {

using quillongames::api::login::LoginResponse;

OnLoginEvent ReadLogin(const LoginResponse& answer, std::string password) {
  OnLoginEvent event;
  const auto& data = answer.data();
  for (const auto& points : GetAnyField<quillongames::api::payment::PricePoints>(data))
    event.PricePoints.insert(event.PricePoints.end(), points.price_points().begin(), points.price_points().end());
  if (auto wallets = GetAnyField<quillongames::api::economy::Wallet>(data); !wallets.empty())
    event.Wallet = std::move(wallets.front());
  event.ServiceFailures = GetAnyField<quillongames::api::login::ServiceFailure>(data);
  event.Errors = GetAnyField<quillongames::api::login::Error>(data);
  if (const auto users = GetAnyField<quillongames::api::profile::User>(data); !users.empty()) {
    event.Username = users.front().username();
    event.Language = users.front().lang();
  }
  event.Password = std::move(password);
  event.Token = answer.token();
  event.UserId = answer.id();
  event.IsNewUser = answer.new_user();
  event.IsGuest = answer.guest_user();
  return event;
}

void AdoptLogin(const LoginResponse& answer, std::string password, const engine::Reply<OnLoginEvent>& reply) {
  if (reply.IsGivenUp()) return qWarning("An answer to a sign-in came too late, and changes nothing");
  if (answer.token().empty()) return reply.Fail(engine::Status::Unauthenticated, {});
  auto& app = engine::App::Current();
  const OnLoginEvent event = ReadLogin(answer, std::move(password));
  app.Get<SessionService>().FillWithLoginData(event);
  for (const auto& reader : ReadsLogin::All()) engine::Guarded("Sign-in", [&] { reader(event, answer); });
  app.Get<core::F7nBus>().Send(event);
  reply.Succeed(event);
}

namespace {
std::vector<ReadsLogin::Reader>& Readers() {
  static std::vector<ReadsLogin::Reader> readers;  // filled before main
  return readers;
}
}  // namespace

ReadsLogin::ReadsLogin(Reader reader) { Readers().push_back(std::move(reader)); }
const std::vector<ReadsLogin::Reader>& ReadsLogin::All() { return Readers(); }

}  // namespace net
