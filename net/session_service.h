#pragma once
#include <string>

#include "engine/app.h"
#include "engine/latest.h"
#include "engine/reply.h"
#include "engine/signal.h"
#include "net/login_event.h"
#include "quillongames/api/profile/profile.pb.h"
#include "quillongames/api/session/session.pb.h"

namespace net {

// On the UI bus: the backend no longer takes the token of whoever is signed in, for example since they have chosen a
// new password elsewhere. Told once for each token.
struct OnSessionRefused {};

using OnStartSession = engine::Result<quillongames::api::session::StartResponse>;
using OnHeartbeat = engine::Result<quillongames::api::session::HeartbeatResponse>;
using OnSetSessionInfo = engine::Result<quillongames::api::session::SetResponse>;
using OnAbandonSession = engine::Result<quillongames::api::session::AbandonResponse>;
using OnProfile = engine::Result<quillongames::api::profile::UpdateProfileResponse>;

enum class ProfileDataType { Gender, Age };

// Who is signed in, and the session that the backend keeps for this app. Calls take their metadata from here.
// Password and token stay in memory and reach no log.
class SessionService : public engine::Service {
 public:
  const std::string& Token() const { return m_token; }
  const std::string& SessionID() const { return m_sessionId; }
  const std::string& UserId() const { return m_userId; }
  const std::string& Username() const { return m_username; }
  const std::string& Password() const { return m_password; }
  const std::string& Language() const { return m_language; }  // the account's
  bool IsGuest() const { return m_isGuest; }

  // After each sign-in: takes over who it is and opens the backend's session.
  void FillWithLoginData(const OnLoginEvent& event);
  // Somebody else has signed in than the last time: what is kept for a player counts no longer.
  engine::Signal<> OnOtherPlayer;
  // The guest has become a regular player. An empty name or password leaves the one there was.
  void FillWithConvertedData(const std::string& userName, const std::string& password);

  // Nobody is signed in any more. Letters still come in the last account's language.
  void SignOut();

  // A call with this token was refused; one from before the last sign-in means nothing.
  void WasRefused(const std::string& token);

  void StartSession(engine::Reply<quillongames::api::session::StartResponse> reply = {});
  void Heartbeat(engine::Reply<quillongames::api::session::HeartbeatResponse> reply = {});
  void SetSessionInfo(const quillongames::api::session::SetRequest& request,
                      engine::Reply<quillongames::api::session::SetResponse> reply = {});
  void AbandonSession(engine::Reply<quillongames::api::session::AbandonResponse> reply = {});

  // The game whose lobby the player has opened. The backend's session is told of each change.
  const std::string& ParentGameId() const { return m_parentGameId; }
  void SetParentGameId(const std::string& gameId);

  void UpdateProfile(ProfileDataType type, const std::string& value,
                     engine::Reply<quillongames::api::profile::UpdateProfileResponse> reply);

 private:
  void Opened(const quillongames::api::session::Session& session);
  engine::Routine KeepAlive(int64_t period);

  std::string m_token, m_userId, m_username, m_password, m_language, m_sessionId, m_parentGameId;
  std::string m_refusedToken;
  std::string m_lastPlayer;  // also after the sign-out
  bool m_isGuest = false;
  int64_t m_period = 3000;  // seconds from one heartbeat to the next
  int m_starts = 0;
  engine::Latest m_heartbeats;
};

}  // namespace net
