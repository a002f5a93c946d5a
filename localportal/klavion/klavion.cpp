#include "localportal/klavion/klavion.h"

#include <QtCore/QUuid>

namespace localportal {
namespace {

using Json = Klavion::Json;

HttpAnswer Say(const Json& answer) { return {.Body = answer.dump(), .Type = "application/json"}; }

const Serves klavion([](Portal& portal) {
  auto& platform = portal.Get<Klavion>();
  portal.Get<Http>().On("/Account/LoginWithUserPassword/", [&platform](const HttpRequest& request) {
    const auto session = platform.SignIn(Klavion::Form{request.Form()}["token"]);
    if (!session) return Say({{"ResultCode", 0}, {"InvalidJwtToken", 1}});
    return Say({{"ResultCode", 0}, {"SessionId", *session}, {"ServerVersion", "1"}});
  });
});

}  // namespace

std::string Klavion::Form::operator[](const std::string& name) const {
  for (const auto& [key, value] : Fields)
    if (key == name) return value;
  return {};
}
int64_t Klavion::Form::Number(const std::string& name) const { return std::atoll((*this)[name].c_str()); }

Klavion::Klavion(Portal& portal)
    : m_accounts(portal.Get<Accounts>()), m_once(portal.Get<Once>()), m_http(portal.Get<Http>()) {
  m_accounts.AtSignOutEverywhere([this](int64_t account) {
    std::erase_if(m_sessions, [account](const auto& session) { return session.second == account; });
  });
}

std::optional<std::string> Klavion::SignIn(const std::string& portalToken) {
  const auto who = m_accounts.Of({.Path = {}, .Metadata = {{"authorization", portalToken}}});
  if (!who) return std::nullopt;
  const auto session = QUuid::createUuid().toString(QUuid::WithoutBraces).toStdString();
  m_sessions[session] = who->Id;
  return session;
}

std::optional<Account> Klavion::Of(const std::string& sessionId) {
  const auto session = m_sessions.find(sessionId);
  return session == m_sessions.end() ? std::nullopt : m_accounts.Find(session->second);
}

void Klavion::On(const std::string& path, std::function<Json(const Account&, const Form&)> answer) {
  m_http.On(path, [this, answer = std::move(answer)](const HttpRequest& request) { return Answer(request, answer); });
}

HttpAnswer Klavion::Answer(const HttpRequest& request, const std::function<Json(const Account&, const Form&)>& answer) {
  const Form form{request.Method == "GET" ? request.Query : request.Form()};
  const auto who = Of(form["sessionid"]);
  if (!who) return Say(Refuse(NoSession));
  const auto serve = [&] {
    const Json told = answer(*who, form);
    return Once::Served{told.dump(), told.value("ResultCode", 0) != 0};
  };
  const int64_t machine = form.Number("id");  // several can be played at once, and one of them left alone for long
  const auto said = m_once.Answer(*who, request.Header("x-call-id"), serve,
                                  machine ? "slots " + std::to_string(machine) : std::string());
  return said ? HttpAnswer{.Body = *said, .Type = "application/json"} : HttpAnswer{.Status = 503};
}

}  // namespace localportal
