#include "net/register_service.h"

#include <random>

#include "engine/device.h"
#include "net/introduction.h"
#include "net/network.h"
#include "net/session_service.h"
#include "quillongames/api/login/registration.rpc.h"

namespace net {

using engine::Result;
using namespace quillongames::api::login;

namespace {

// Who comes from another company is called by the first name, and a number that makes it unique.
std::string DeriveName(const std::string& displayName) {
  static std::mt19937 dice{std::random_device{}()};
  const int number = std::uniform_int_distribution(999'999, 1'234'567)(dice);
  return displayName.substr(0, displayName.find(' ')) + std::to_string(number);
}

}  // namespace

void RegisterService::Register(const std::string& username, const std::string& password, const std::string& email,
                               bool gdpr, engine::Reply<OnLoginEvent> reply) {
  RegisterRequest request;
  request.set_user_name(username);
  request.set_email(email);
  request.set_password(password);
  auto* legal = request.add_legal();
  legal->set_id(LEGAL_TERMS_GDPR);
  legal->set_accepted(gdpr);
  Introduce(request);
  request.mutable_client()->clear_engine_version();  // only a sign-in tells it
  request.set_gender("I");
  Get<Network>().Call<rpc::Register::Register>(request, Metadata::Session(),
                                               {this,
                                                [password, reply](const Result<RegisterResponse>& answer) {
                                                  if (!answer) return reply.Fail(answer);
                                                  AdoptLogin(answer.Data.login(), password, reply);
                                                }},
                                               {.Tries = Retry::WithPause()});
}

void RegisterService::ConvertGuest(const Guest& guest, const std::string& newUsername, const std::string& newPassword,
                                   const std::string& email, Converted reply) {
  ConvertGuestRequest request;
  auto* to = request.mutable_convert_guest_user_pass();
  to->set_new_username(newUsername);
  to->set_new_password(newPassword);
  to->set_email(email);
  Convert(guest, std::move(request), newUsername, newPassword, newUsername + ' ' + newPassword, std::move(reply));
}

void RegisterService::ConvertGuestFacebook(const Guest& guest, const std::string& userName,
                                           const std::string& facebookToken, const std::string& facebookId,
                                           Converted reply) {
  ConvertGuestRequest request;
  auto* to = request.mutable_convert_guest_facebook();
  to->set_token(facebookToken);
  to->set_id(facebookId);
  to->set_name(userName);
  Convert(guest, std::move(request), DeriveName(userName), {}, facebookId, std::move(reply));
}

void RegisterService::ConvertGuestGoogle(const Guest& guest, const std::string& userName, const std::string& token,
                                         const std::string& googleId, Converted reply) {
  ConvertGuestRequest request;
  auto* to = request.mutable_convert_guest_google();
  to->set_token(token);
  to->set_client_id(Get<engine::Device>().Facts().AppId);
  to->set_platform(ThisPlatform());
  Convert(guest, std::move(request), DeriveName(userName), {}, googleId, std::move(reply));
}

void RegisterService::ConvertGuestApple(const Guest& guest, const std::string& userName, const std::string& appleToken,
                                        const std::string& appleId, Converted reply) {
  ConvertGuestRequest request;
  auto* to = request.mutable_convert_guest_apple();
  to->set_token(appleToken);
  to->set_id(appleId);
  Convert(guest, std::move(request), DeriveName(userName), {}, appleId, std::move(reply));
}

void RegisterService::Convert(const Guest& guest, ConvertGuestRequest request, std::string username,
                              std::string password, const std::string& person, Converted reply) {
  request.set_old_username(guest.UserName);
  request.set_old_password(guest.Password);
  auto options = ByHand("conversion", person);
  options.Tries.Longest = Retry().Longest;  // who the player is must become known, however late
  Get<Network>().Call<rpc::Register::ConvertGuest>(
      request, Metadata::Session(),
      {this,
       [this, username, password, reply,
        userId = Get<SessionService>().UserId()](const Result<ConvertGuestResponse>& answer) {
         if (!answer) return reply.Fail(answer);
         // Late answers come when somebody else may have signed in.
         if (Get<SessionService>().UserId() == userId) Get<SessionService>().FillWithConvertedData(username, password);
         const OnConvertGuestEvent event{.Result = true};
         Get<core::UiBus>().Send(event);
         reply.Succeed(event);
       }},
      options);
}

}  // namespace net
