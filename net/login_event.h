#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/event_bus.h"
#include "engine/reply.h"
#include "quillongames/api/economy/economy.pb.h"
#include "quillongames/api/login/errors.pb.h"
#include "quillongames/api/login/login.pb.h"
#include "quillongames/api/payment/payment.pb.h"

namespace net {

// Somebody has signed in. On the "f7n" bus after every success, and the answer to whoever asked for it.
struct OnLoginEvent {
  std::string Username;
  std::string Password;  // of the account here; empty after a sign-in by another company
  std::string Token;
  std::string UserId;
  std::string Language;  // the account's, by its code
  bool IsNewUser = false;
  bool IsGuest = false;
  std::vector<quillongames::api::payment::PricePoint> PricePoints;
  std::optional<quillongames::api::economy::Wallet> Wallet;
  std::vector<quillongames::api::login::ServiceFailure> ServiceFailures;
  std::vector<quillongames::api::login::Error> Errors;

  FIELDS(Username, Password, Token, UserId, Language, IsNewUser, IsGuest)
  SECRETS(Password, Token)
};
using OnLogin = engine::Result<OnLoginEvent>;

// Takes the records that the event names out of an answer.
OnLoginEvent ReadLogin(const quillongames::api::login::LoginResponse& answer, std::string password);

// What every sign-in and registration ends with: the session, then the services that read the answer, then the
// bus, then the caller. An answer without a token is a failure of which only the caller hears; one that the caller has
// given up changes nothing.
void AdoptLogin(const quillongames::api::login::LoginResponse& answer, std::string password,
                const engine::Reply<OnLoginEvent>& reply);

// Says that a service reads each sign-in's answer, before anybody is told of it:
//   const net::ReadsLogin reads([](const OnLoginEvent& event, const LoginResponse& answer) { … });
class ReadsLogin {
 public:
  using Reader = std::function<void(const OnLoginEvent&, const quillongames::api::login::LoginResponse&)>;
  explicit ReadsLogin(Reader reader);
  static const std::vector<Reader>& All();
};

}  // namespace net
