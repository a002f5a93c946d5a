#pragma once
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "net/login_event.h"
#include "quillongames/api/login/login.pb.h"
#include "quillongames/api/login/recovery.pb.h"

namespace net {

// Signs the player in. A success has filled the session and told the "f7n" bus before the caller hears of it; a
// failure's text names its cause, for example "ERROR_CODE_INVALID_PASSWORD". If the caller no longer waits for the
// answer, it changes nothing.
class LoginService : public engine::Service {
 public:
  using Reply = engine::Reply<OnLoginEvent>;

  // Plays as the guest of this device.
  void LoginGuest(const std::string& deviceId, Reply reply);
  void LoginVeltrajuegos(const std::string& username, const std::string& password, Reply reply);
  void LoginFacebook(const std::string& facebookId, const std::string& name, const std::string& token, Reply reply);
  void LoginGoogle(const std::string& token, Reply reply);
  void LoginApple(const std::string& appleUserId, const std::string& token, Reply reply);

  // The user id of the account that this opens, without signing in. So the app finds out what has become of a call
  // whose answer got lost.
  void AskWhose(quillongames::api::login::LoginRequest request, engine::Reply<std::string> reply);
  void AskWhose(const std::string& username, const std::string& password, engine::Reply<std::string> reply);

  // Asks for a letter with a reset token.
  void RequestNewPassword(const std::string& email, engine::Reply<google::protobuf::Empty> reply);
  // Answers with the name of the account that has the new password now.
  void ResetPassword(const std::string& password, const std::string& token,
                     engine::Reply<quillongames::api::login::ResetPasswordResponse> reply);

 private:
  void Login(quillongames::api::login::LoginRequest request, std::string password, Reply reply);
};

}  // namespace net
