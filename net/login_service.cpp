#include "net/login_service.h"

#include "engine/device.h"
#include "net/introduction.h"
#include "net/lower.h"
#include "net/network.h"
#include "net/session_service.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/login/recovery.rpc.h"

namespace net {

using namespace quillongames::api::login;

namespace {

// Whoever was signed in gets the letter in the account's language, anybody else in the device's: "spanish".
std::string LetterLanguage() {
  auto& app = engine::App::Current();
  const std::string& language = app.Get<SessionService>().Language();
  if (!language.empty()) return language;
  return Lower(app.Get<engine::Device>().Facts().LanguageName);
}

LoginRequest ByName(const std::string& username, const std::string& password) {
  LoginRequest request;
  request.mutable_login_user_pass()->set_username(username);
  request.mutable_login_user_pass()->set_password(password);
  return request;
}

}  // namespace

void LoginService::LoginGuest(const std::string& deviceId, Reply reply) {
  const GuestCredentials guest = GetGuestCredentials(deviceId);
  if (IsBrowser()) return LoginVeltrajuegos(guest.Username, guest.Password, std::move(reply));
  LoginRequest request;
  request.mutable_login_device()->set_id(deviceId);
  Login(std::move(request), guest.Password, std::move(reply));
}

void LoginService::LoginVeltrajuegos(const std::string& username, const std::string& password, Reply reply) {
  Login(ByName(username, password), password, std::move(reply));
}

void LoginService::LoginFacebook(const std::string& facebookId, const std::string& name, const std::string& token,
                                 Reply reply) {
  LoginRequest request;
  request.mutable_login_facebook()->set_token(token);
  request.mutable_login_facebook()->set_id(facebookId);
  request.mutable_login_facebook()->set_name(name);
  Login(std::move(request), {}, std::move(reply));
}

void LoginService::LoginGoogle(const std::string& token, Reply reply) {
  LoginRequest request;
  request.mutable_login_google()->set_token(token);
  Login(std::move(request), {}, std::move(reply));
}

void LoginService::LoginApple(const std::string& appleUserId, const std::string& token, Reply reply) {
  LoginRequest request;
  request.mutable_login_apple()->set_token(token);
  request.mutable_login_apple()->set_apple_user_id(appleUserId);
  Login(std::move(request), {}, std::move(reply));
}

void LoginService::Login(LoginRequest request, std::string password, Reply reply) {
  Introduce(request);
  Get<Network>().Call<rpc::Login::Login>(
      request, Metadata::None(),
      {this,
       [password = std::move(password), reply = std::move(reply)](const engine::Result<LoginResponse>& answer) {
         if (!answer) return reply.Fail(answer);
         AdoptLogin(answer.Data, password, reply);
       }},
      {.Tries = Retry::WithPause()});
}

void LoginService::AskWhose(LoginRequest request, engine::Reply<std::string> reply) {
  Introduce(request);
  Get<Network>().Call<rpc::Login::Login>(request, Metadata::None(),
                                         {this, [reply](const engine::Result<LoginResponse>& answer) {
                                            answer ? reply.Succeed(answer.Data.id()) : reply.Fail(answer);
                                          }});
}

void LoginService::AskWhose(const std::string& username, const std::string& password,
                            engine::Reply<std::string> reply) {
  AskWhose(ByName(username, password), std::move(reply));
}

void LoginService::RequestNewPassword(const std::string& email, engine::Reply<google::protobuf::Empty> reply) {
  RecoverPasswordByEmailRequest request;
  request.set_email(email);
  request.set_platform(ThisPlatform());
  request.set_language(LetterLanguage());
  Get<Network>().Call<rpc::PasswordRecovery::RecoverPasswordByEmail>(request, Metadata::None(), std::move(reply),
                                                                     ByHand("letter to " + email));
}

void LoginService::ResetPassword(const std::string& password, const std::string& token,
                                 engine::Reply<ResetPasswordResponse> reply) {
  ResetPasswordRequest request;
  request.set_new_password(password);
  request.set_token(token);
  Get<Network>().Call<rpc::PasswordRecovery::ResetPassword>(request, Metadata::None(), std::move(reply),
                                                            ByHand("new password"));
}

}  // namespace net
