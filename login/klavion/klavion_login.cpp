/*
 * Signs the player in to the slots' platform with three requests in a row: the sign-in, the lobby
 * and the account. LoginKlavion sets the order and stops at the first failure. Ask posts each
 * request, judges the answer, tracks the outcome and stores a good answer in KlavionService before
 * it replies, so the next request is built only after that. The table of rows links a request's
 * type to its tracking events.
 */
#include "login/klavion/klavion_login.h"

#include <QtCore/QDebug>
#include <string_view>

#include "login/remembered_account.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "shell/texts/text_table.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace login {
namespace {

using engine::Answer, engine::Result;
using shell::operator""_text;
using telemetry::TrackingEvents, telemetry::TextPairs;

// The values index Row::Failed and the Endings in TrackFailure, so the order of all three must
// agree.
enum Fault { NotReached, Refused, Unreadable };

// What each request is tracked by. The sign-in's failures are actions, with all that was said.
struct Row {
  // Compared with KlavionRequest::type. Each type given to Ask needs a row, since TrackFailure
  // uses the search result without checking for the end.
  std::string_view Request;
  TrackingEvents Done;
  TrackingEvents Failed[3];  // by Fault
};
// The sign-in has to stay first: TrackFailure recognises it by its position and never reads its
// Failed entries. An event of none, as for a refused account request, means that nothing is
// tracked.
constexpr Row Rows[] = {
    {"LoginWithUserPassword", TrackingEvents::corvane_login_klavion, {}},
    {"GetLobby",
     TrackingEvents::corvane_login_klavion_lobby,
     {TrackingEvents::corvane_login_klavion_lobby_error_network, TrackingEvents::corvane_login_klavion_lobby_error,
      TrackingEvents::corvane_login_klavion_lobby_error_exception}},
    {"GetBrandUserInfo",
     TrackingEvents::corvane_login_klavion_account,
     {TrackingEvents::corvane_login_klavion_account_error_network, TrackingEvents::none,
      TrackingEvents::corvane_login_klavion_account_error_exception}},
};

void Track(TrackingEvents event, TextPairs more = {}) {
  if (event == TrackingEvents::none) return;
  auto& app = engine::App::Current();
  const auto& session = app.Get<net::SessionService>();
  TextPairs data = {{"username", session.Username()}, {"userId", session.UserId()}};
  data.insert(data.end(), more.begin(), more.end());
  app.Get<telemetry::TrackingService>().TrackEvent(event, data);
}

// Failures of the lobby and account requests become plain events with the error codes, or with the
// message if the body was unreadable. Those of the sign-in become a trigger holding the whole
// exchange.
void TrackFailure(const KlavionRequest& request, Fault fault, const BaseKlavionResponse& response,
                  const std::string& said) {
  const Row& row =
      *std::find_if(std::begin(Rows), std::end(Rows), [&](auto& one) { return one.Request == request.type; });
  if (&row != Rows) {
    if (fault == Unreadable) return Track(row.Failed[fault], {{"error", said}});
    return Track(row.Failed[fault], {{"error", std::to_string(response.ResultCode)},
                                     {"sub_error", std::to_string(response.ResultSubCode)}});
  }
  // The sign-in's event name is built here: a refusal, fault 1, appends "_error" to the name of
  // the row's Done event.
  constexpr const char* Endings[] = {"_error_network", "_error", "_error_exception"};
  auto& app = engine::App::Current();
  app.Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      telemetry::NameOf(row.Done) + Endings[fault], telemetry::TriggerType::User,
      "Request ---> LoginType: " + app.Get<RememberedAccount>().Read().Type + "; UserName: " +
          app.Get<net::SessionService>().Username() + "; Attributes: " + request.ToLog() + "\nResponse ---> " + said);
}

// Why an answer is no success, as the key of what to tell the player; empty if it is one.
std::string Refusal(const LoginKlavionResponse& answer) {
  // Checked before the result code, so an answer with both an invalid token and a code gives
  // ERROR_OTHER. Even a zero code is refused when no session id came with it.
  if (answer.Error || answer.InvalidJwtToken) return "ERROR_OTHER"_text;
  if (answer.ResultCode) return "FACEBOOK_CONNECTION_ERROR"_text;
  return answer.SessionId.empty() ? "ERROR_OTHER"_text : "";
}
std::string Refusal(const GetLobbyKlavionResponse& answer) { return answer.ResultCode ? "ERROR_OTHER"_text : ""; }
// Unlike the lobby's, this answer is also refused for a sub code alone, for example code 0 with
// sub code 5.
std::string Refusal(const GetBrandUserInfoResponse& answer) {
  return answer.ResultCode || answer.ResultSubCode ? "ERROR_OTHER"_text : "";
}

}  // namespace

// The callback holds a reference to latest, so the optional must live until the answer arrives;
// the callers pass members of KlavionService.
template <class Response>
void MobileDirectorLoginKlavionController::Ask(const KlavionRequest& request, std::optional<Response>& latest,
                                               const engine::Reply<Response>& reply) {
  qInfo("%s: %s", request.type, request.ToLog().c_str());
  // Remembered at sending: if somebody else is signed in when the answer comes, it is dropped as
  // Cancelled, neither stored nor tracked.
  const std::string player = Get<net::SessionService>().UserId();
  Get<engine::Web>().PostForm(
      request.endpoint, request.attributes,
      {this, [request, &latest, reply, player](const Result<engine::WebAnswer>& answer) {
         if (player != Get<net::SessionService>().UserId())
           return reply.Fail(engine::Status::Cancelled, "ERROR_OTHER"_text);
         // said goes to the log and to tracking, key to the player.
         const auto fail = [&](Fault fault, const Response& response, const std::string& said, const std::string& key) {
           qWarning("MobileDirectorKlavion: %s: error %d: %s", request.type, response.ResultCode, said.c_str());
           TrackFailure(request, fault, response, said);
           // A request that went through but whose content was turned down has no error code of
           // its own, so it gets FailedPrecondition.
           reply.Fail(answer ? engine::Status::FailedPrecondition : answer.Code, key);
         };
         Response response;
         if (!answer.Data.WasReached()) return fail(NotReached, response, answer.Error, "ERROR_OTHER"_text);
         // An unreadable body counts as such only if the request itself succeeded. An error answer
         // without JSON goes on and ends as Refused below.
         if (!core::FromJson(answer.Data.Body, response) && answer)
           return fail(Unreadable, response, "The answer is no JSON object", "ERROR_OTHER"_text);
         response.type = request.type;
         response.raw = answer.Data.Body;
         std::string refusal = Refusal(response);
         // Keeps an error answer from passing as a success when its body names no reason.
         if (!answer && refusal.empty()) refusal = "ERROR_OTHER"_text;
         if (!refusal.empty()) return fail(Refused, response, core::ToLog(response), refusal);
         // The lobby goes through SetLobby, so latest stays untouched for it.
         if constexpr (std::same_as<Response, GetLobbyKlavionResponse>)
           Get<KlavionService>().SetLobby(response);
         else
           latest = response;
         for (const Row& row : Rows)
           if (row.Request == request.type) Track(row.Done);
         reply.Succeed(std::move(response));
       }});
}

// Takes the reply by value, because the coroutine is still running after the caller has returned.
engine::Routine MobileDirectorLoginKlavionController::LoginKlavion(engine::Reply<engine::Nothing> reply) {
  auto& service = Get<KlavionService>();
  const auto login = co_await Answer<LoginKlavionResponse>(
      [&](const auto& answer) { Ask(service.LoginWithUserPassword(), service.LoginResponse, answer); });
  if (!login) {
    reply.Fail(login.Code, login.Error);
    co_return;
  }
  const auto lobby = co_await Answer<GetLobbyKlavionResponse>(
      [&](const auto& answer) { Ask(service.GetLobby(), service.LobbyResponse, answer); });
  if (!lobby) {
    reply.Fail(lobby.Code, lobby.Error);
    co_return;
  }
  const auto account = co_await Answer<GetBrandUserInfoResponse>(
      [&](const auto& answer) { Ask(service.GetBrandUserInfoRequest(), service.AccountResponse, answer); });
  // The last answer decides the whole result. If only the account fails, the stored sign-in and
  // lobby remain.
  account ? reply.Succeed({}) : reply.Fail(account.Code, account.Error);
}

}  // namespace login
