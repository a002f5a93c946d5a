#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "engine/reply.h"

namespace engine {

// Who a player is at another company. The token proves it to the backend; never logged.
struct Identity {
  std::string UserId;
  std::string Name;
  std::string Email;
  std::string Token;
};

// Signing in with an account of another company. An answer that was cancelled by the player has the code Cancelled.
class SignInDoor : public Service {
 public:
  virtual bool IsSupported() const = 0;
  virtual void Start(Reply<Nothing> reply) = 0;
  virtual bool IsReady() const = 0;
  // Who is signed in from before or by SignIn. Facebook gives only user id and token here.
  virtual std::optional<Identity> Current() const = 0;
  virtual void SignIn(const std::vector<std::string>& permissions, Reply<Identity> reply) = 0;
  virtual void SignOut() = 0;
};

class FacebookDoor : public SignInDoor {
 public:
  virtual void ActivateApp() = 0;
  // A Graph request, for example "me?fields=name,email"; the answer is JSON.
  virtual void Ask(const std::string& query, Reply<std::string> reply) = 0;
  // The link that opened the app, and one that waited for its installation; empty if there is none.
  virtual void FetchAppLink(Reply<std::string> reply) = 0;
  virtual void FetchDeferredLink(Reply<std::string> reply) = 0;
};
class GoogleDoor : public SignInDoor {};
class AppleDoor : public SignInDoor {
 public:
  // Whether the account still allows the sign-in: "Authorized", "Revoked" or "NotFound".
  virtual void CheckCredential(const std::string& userId, Reply<std::string> reply) = 0;
};

// The stand-ins sign in one made-up person at once, unless told otherwise.
template <class Door>
class PlaySignIn : public Door, public Recorder {
 public:
  bool IsSupported() const override { return m_isSupported; }
  void Start(Reply<Nothing> reply) override {
    Record("Start");
    m_isReady = !m_refusesStart;
    m_isReady ? reply.Succeed({}) : reply.Fail(Status::Unavailable, "Unavailable");
  }
  bool IsReady() const override { return m_isReady; }
  std::optional<Identity> Current() const override { return m_current; }
  void SignIn(const std::vector<std::string>& permissions, Reply<Identity> reply) override;
  void SignOut() override {
    Record("SignOut");
    m_current.reset();
  }

  void Support(bool supported) { m_isSupported = supported; }
  void RefuseStart(bool refuse = true) { m_refusesStart = refuse; }
  void Be(Identity person) { m_person = std::move(person); }           // who signs in from now on
  void BeSignedIn(Identity person) { m_current = std::move(person); }  // from an earlier run
  void AnswerNext(Status code, std::string error = {});                // the next SignIn fails: Cancelled, …
  void Silence(bool silent = true) { m_isSilent = silent; }            // SignIn never answers

 protected:
  Identity m_person;
  std::optional<Identity> m_current;
  std::optional<Result<Identity>> m_next;
  bool m_isSupported = true, m_isReady = false, m_refusesStart = false, m_isSilent = false;
};

class PlayFacebook : public PlaySignIn<FacebookDoor> {
 public:
  PlayFacebook();
  void ActivateApp() override { Record("ActivateApp"); }
  void Ask(const std::string& query, Reply<std::string> reply) override;
  void FetchAppLink(Reply<std::string> reply) override { reply.Succeed(AppLink); }
  void FetchDeferredLink(Reply<std::string> reply) override { reply.Succeed(DeferredLink); }

  Result<std::string> GraphAnswer;  // not Ok and without an error: one that fits the person
  std::string AppLink, DeferredLink;
};
class PlayGoogle : public PlaySignIn<GoogleDoor> {
 public:
  PlayGoogle();
};
// Apple's sign-in is not offered on this platform; a test can say it is.
class PlayApple : public PlaySignIn<AppleDoor> {
 public:
  PlayApple();
  void CheckCredential(const std::string& userId, Reply<std::string> reply) override;
  std::string CredentialState = "Authorized";
};

template <class Door>
void PlaySignIn<Door>::SignIn(const std::vector<std::string>& permissions, Reply<Identity> reply) {
  std::string asked;
  for (const auto& permission : permissions) asked += " " + permission;
  Record("SignIn" + asked);
  if (m_isSilent) return;
  if (const auto next = std::exchange(m_next, std::nullopt)) return reply(*next);
  if (!m_isSupported) return reply.Fail(Status::Unimplemented, "Unimplemented: not on this platform");
  m_current = m_person;
  reply.Succeed(m_person);
}
template <class Door>
void PlaySignIn<Door>::AnswerNext(Status code, std::string error) {
  m_next = Result<Identity>::Failure(code, error.empty() ? std::string(NameOf(code)) : std::move(error));
}

}  // namespace engine
