#include "net/session_service.h"

#include <QtCore/QDebug>

#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "net/introduction.h"
#include "net/lower.h"
#include "net/network.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "quillongames/api/session/session.rpc.h"

namespace net {

using namespace quillongames::api::session;

namespace {

constexpr int64_t HeartbeatsInLifetime = 3;

// What the backend's session remembers of the app. Every key is there, also without a value.
void SetAttributes(StartRequest& request, const std::string& parentGameId) {
  auto& app = engine::App::Current();
  auto& device = app.Get<engine::Device>();
  const auto& preferences = app.Get<core::PlayerPrefService>();
  const auto& facts = device.Facts();
  const Advertising advertising = DescribeAdvertising();
  const std::pair<const char*, std::string> attributes[] = {
      {"deviceID", device.Id()},
      {"os", facts.System},
      {"osVersion", facts.System},
      {"adID", advertising.Id},
      {"UAID", advertising.InstallId},
      {"model", facts.Model},
      {"brand", facts.Name},
      {"language", facts.LanguageName},
      {"screenWidth", std::to_string(facts.Pixels.width())},
      {"screenHeight", std::to_string(facts.Pixels.height())},
      {"applicationID", facts.AppId},
      {"version", facts.AppVersion},
      {"platform", Lower(ThisPlatformName())},
      {"client_engine", "1"},
      {"device_type", std::to_string(GetDeviceType())},
      {"limited_tracking", advertising.IsTracked ? "True" : "False"},
      {"country", facts.RegionCode3},
      {"region", facts.RegionName},
      {"ip", GetIpAddress()},
      {"provider", device.ReachName()},
      {"email", preferences.GetString(core::PlayerPrefUtils::EmailKey)},
      {"client_id", facts.AppId + (IsBrowser() ? ".web" : "")},
      {"installTime", preferences.GetString(core::PlayerPrefUtils::InstallTimeKey)},
  };
  for (const auto& [key, value] : attributes) (*request.mutable_attributes())[key] = value;
  if (!parentGameId.empty()) (*request.mutable_attributes())["parentGameId"] = parentGameId;
}

}  // namespace

void SessionService::FillWithLoginData(const OnLoginEvent& event) {
  m_token = event.Token;
  m_userId = event.UserId;
  m_username = event.Username;
  m_password = event.Password;
  m_language = event.Language;
  m_isGuest = event.IsGuest;
  if (std::exchange(m_lastPlayer, m_userId) != m_userId) OnOtherPlayer();
  StartSession();
}

void SessionService::FillWithConvertedData(const std::string& userName, const std::string& password) {
  if (!userName.empty()) m_username = userName;
  if (!password.empty()) m_password = password;
  m_isGuest = false;
}

void SessionService::SignOut() {
  for (std::string* text : {&m_token, &m_userId, &m_username, &m_password, &m_sessionId}) text->clear();
  m_isGuest = false;
  ++m_starts;
  m_heartbeats.Stop();
}

void SessionService::WasRefused(const std::string& token) {
  if (token.empty() || token != m_token || token == std::exchange(m_refusedToken, token)) return;
  qWarning("[SessionService] The backend asks for a new sign-in");
  Get<core::UiBus>().Send(OnSessionRefused());
}

void SessionService::StartSession(engine::Reply<StartResponse> reply) {
  StartRequest request;
  request.set_user_id(m_userId);
  SetAttributes(request, m_parentGameId);
  Get<Network>().Call<rpc::SessionService::Start>(
      request, Metadata::Session(), {this, [this, reply, start = ++m_starts](const OnStartSession& answer) {
                                       if (!answer)
                                         qWarning("[SessionService] Error Start Session: %s", answer.Error.c_str());
                                       // Whoever signed in meanwhile has a session of their own on its way.
                                       if (answer && answer.Data.has_session() && start == m_starts)
                                         Opened(answer.Data.session());
                                       reply(answer);
                                     }});
}

void SessionService::Opened(const Session& session) {
  m_sessionId = session.id();
  if (session.ttl().seconds() >= 1) m_period = std::max<int64_t>(session.ttl().seconds() / HeartbeatsInLifetime, 1);
  m_heartbeats.Stop();
  m_heartbeats = KeepAlive(m_period);
}

// In real time: the session would lapse while the game stands still behind another app's window.
engine::Routine SessionService::KeepAlive(int64_t period) {
  while (true) {
    co_await engine::RealSeconds(double(period));
    Heartbeat();
  }
}

void SessionService::Heartbeat(engine::Reply<HeartbeatResponse> reply) {
  HeartbeatRequest request;
  request.set_id(m_sessionId);
  Get<Network>().Call<rpc::SessionService::Heartbeat>(request, Metadata::Session(), std::move(reply));
}

void SessionService::SetSessionInfo(const SetRequest& request, engine::Reply<SetResponse> reply) {
  Get<Network>().Call<rpc::SessionService::Set>(request, Metadata::Session(), std::move(reply));
}

void SessionService::AbandonSession(engine::Reply<AbandonResponse> reply) {
  AbandonRequest request;
  request.set_id(m_sessionId);
  Get<Network>().Call<rpc::SessionService::Abandon>(
      request, Metadata::Session(), {this, [this, reply, id = m_sessionId](const OnAbandonSession& answer) {
                                       if (answer && id == m_sessionId) {
                                         m_sessionId.clear();
                                         m_heartbeats.Stop();
                                       }
                                       reply(answer);
                                     }});
}

void SessionService::SetParentGameId(const std::string& gameId) {
  if (gameId.empty() || gameId == m_parentGameId) return;
  m_parentGameId = gameId;
  if (m_sessionId.empty()) return;  // the next start brings it along
  SetRequest request;
  request.set_id(m_sessionId);
  request.set_strategy(SetRequest::STRATEGY_REPLACE);
  (*request.mutable_attributes())["parentGameId"] = gameId;
  SetSessionInfo(request);
}

void SessionService::UpdateProfile(ProfileDataType type, const std::string& value,
                                   engine::Reply<quillongames::api::profile::UpdateProfileResponse> reply) {
  quillongames::api::profile::UpdateProfileRequest request;
  request.set_user_id(m_userId);
  if (type == ProfileDataType::Gender)
    request.set_gender(value);
  else
    request.set_age(value);
  Get<Network>().Call<rpc::Profile::Update>(request, Metadata::Session(), std::move(reply),
                                            ByHand("profile " + std::to_string(request.item_case())));
}

}  // namespace net
