// Signing up and in, as a stranger on the line tries it.
#include "localportal/accounts/sign_in.h"

#include <gmock/gmock.h>

#include "localportal/klavion/klavion.h"
#include "localportal/tables/tables_on_stage.h"
#include "quillongames/api/login/links.rpc.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/login/recovery.rpc.h"
#include "quillongames/api/login/registration.rpc.h"

namespace localportal {
namespace {

using namespace quillongames::api::login;
using engine::Status;
using testing::HasSubstr;
using testing::StartsWith;

struct SignInTest : testing::Test {
  template <class Method>
  engine::Result<typename Method::Response> Call(const typename Method::Request& request) {
    return Stranger.Call<Method>(request);
  }
  engine::Result<RegisterResponse> Register(const std::string& name, const std::string& email = {},
                                            const std::string& device = {}) {
    RegisterRequest request;
    request.mutable_device()->set_id(device);
    request.set_user_name(name);
    request.set_password("Secret1");
    request.set_email(email);
    request.add_legal()->set_accepted(true);
    return Call<rpc::Register::Register>(request);
  }
  engine::Result<LoginResponse> SignIn(const std::string& name, const std::string& password,
                                       const std::string& device = {}) {
    LoginRequest request;
    request.mutable_device()->set_id(device);
    request.mutable_login_user_pass()->set_username(name);
    request.mutable_login_user_pass()->set_password(password);
    return Call<rpc::Login::Login>(request);
  }
  std::string NameOf(const engine::Result<LoginResponse>& answer) {
    const auto account = Them().WithId(answer.Data.id());
    return account ? account->Username : std::string();
  }
  Accounts& Them() { return Town.Portal().Get<Accounts>(); }

  stage::Town Town;
  Guest Stranger{Town};
};

TEST_F(SignInTest, AnAddressOfAnyLengthIsRead) {
  EXPECT_THAT(Register("marta", std::string(32'750, 'a') + "@example.org").Error, HasSubstr("INVALID_EMAIL"));
  for (const char* wrong :
       {"@example.org", "marta@", "marta@example", "marta@example.", "ma rta@example.org", "a@b@c.d"})
    EXPECT_THAT(Register("marta", wrong).Error, HasSubstr("INVALID_EMAIL")) << wrong;
  EXPECT_TRUE(Register("marta", "marta.v@mail.example.org").Ok);
}

TEST_F(SignInTest, NobodySignsAsThePortal) {
  for (const char* name : {"Veltra", "veltrateam", "Mr. X", "ab"})
    EXPECT_THAT(Register(name).Error, HasSubstr("INVALID_USERNAME")) << name;

  const auto fromFacebook = [&](const std::string& person) {
    LoginRequest request;
    request.mutable_login_facebook()->set_token("token of " + person);
    request.mutable_login_facebook()->set_name(person);
    return NameOf(Call<rpc::Login::Login>(request));
  };
  EXPECT_EQ(fromFacebook("José García"), "JoseGarcia");
  EXPECT_THAT(fromFacebook("Jose Garcia"), StartsWith("player")) << "taken";
  EXPECT_THAT(fromFacebook("Veltra"), StartsWith("player"));

  LoginRequest google;  // its token says who it is
  google.mutable_login_google()->set_token("e30." + QByteArray(R"({"name":"Robin Vale"})").toBase64().toStdString() +
                                           ".s");
  EXPECT_EQ(NameOf(Call<rpc::Login::Login>(google)), "RobinVale");
}

TEST_F(SignInTest, WhoGuessesPasswordsHasToWait) {
  Register("marta");
  for (int guess = 0; guess < 10; ++guess)
    EXPECT_THAT(SignIn("marta", "guess" + std::to_string(guess)).Error, HasSubstr("INVALID_PASSWORD"));
  EXPECT_EQ(SignIn("marta", "Secret1").Code, Status::ResourceExhausted);
  Town.Loop().SetUtc(Town.Loop().Utc() + std::chrono::minutes(5));
  EXPECT_TRUE(SignIn("marta", "Secret1").Ok);
}

TEST_F(SignInTest, NewPlayersInCrowdsKeepNobodyOut) {
  Register("marta");
  int refused = 0;
  RegisterRequest request;
  request.set_password("Secret1");
  const auto crowd = [&](const std::string& name) {
    for (int i = 0; i < 60; ++i) {
      request.set_user_name(name + std::to_string(i));
      Stranger.Peer.Call<rpc::Register::Register>(
          request, [&](const auto& answer) { refused += answer.Code == Status::Unavailable; }, 1);
    }
  };
  crowd("careless");
  EXPECT_TRUE(SignIn("marta", "Secret1").Ok);
  EXPECT_EQ(refused, 0) << "who doesn't accept the terms costs no time";
  request.add_legal()->set_accepted(true);
  crowd("careful");
  EXPECT_TRUE(SignIn("marta", "Secret1").Ok);
  EXPECT_GT(refused, 0);
}

TEST_F(SignInTest, OneConnectionKeepsNobodyElseOut) {
  Register("marta");
  Guest other(Town);
  LoginRequest request;
  request.mutable_login_user_pass()->set_username("marta");
  request.mutable_login_user_pass()->set_password("Secret1");
  for (int i = 0; i < 100; ++i) Stranger.Peer.Call<rpc::Login::Login>(request, {}, 1);
  EXPECT_TRUE(other.Call<rpc::Login::Login>(request).Ok);
  EXPECT_TRUE(Stranger.Call<rpc::Login::Login>(request).Ok) << "its places are free again";
}

TEST_F(SignInTest, AnAccountKeepsItsLastWayIn) {
  const auto unlink = [&](auto company) {
    UnlinkToThirdPartyRequest request;
    request.set_user_id(Stranger.Id());
    (request.*company)();
    return Call<rpc::Links::UnlinkToThirdParty>(request).Code;
  };
  const int64_t me = std::stoll(Stranger.Id());
  Them().RemoveProof(me, GuestProvider);
  Them().AddProof(me, "facebook", "token");
  Them().AddProof(me, "google", "token");
  EXPECT_EQ(unlink(&UnlinkToThirdPartyRequest::mutable_google_link), Status::Ok);
  EXPECT_EQ(unlink(&UnlinkToThirdPartyRequest::mutable_google_link), Status::NotFound);
  EXPECT_EQ(unlink(&UnlinkToThirdPartyRequest::mutable_facebook_link), Status::FailedPrecondition);
  Them().SetPassword(me, "Secret1");
  EXPECT_EQ(unlink(&UnlinkToThirdPartyRequest::mutable_facebook_link), Status::Ok);
}

TEST_F(SignInTest, StrangersWhoGuessKeepNobodyOutOfTheirOwn) {
  Register("marta", {}, "her phone");
  const auto guessOn = [&](const std::string& device) {
    for (int guess = 0; guess < 10; ++guess) SignIn("marta", "guess", device);
  };
  guessOn("a stranger's");
  EXPECT_EQ(SignIn("marta", "Secret1", "another stranger's").Code, Status::ResourceExhausted);
  EXPECT_TRUE(SignIn("marta", "Secret1", "her phone").Ok);
  EXPECT_EQ(SignIn("marta", "Secret1", "another stranger's").Code, Status::ResourceExhausted)
      << "her coming helps nobody";
  guessOn("her phone");
  EXPECT_EQ(SignIn("marta", "Secret1", "her phone").Code, Status::ResourceExhausted) << "it may be in other hands";
}

TEST_F(SignInTest, ANewPasswordPutsOutWhoeverKnewTheOldOne) {
  const auto thief = Register("marta", "marta@example.org").Data.login();
  const Caller theirs{{}, {{"authorization", thief.token()}}};
  ASSERT_TRUE(Them().Of(theirs));
  auto& slots = Town.Portal().Get<Klavion>();
  const std::string session = slots.SignIn(thief.token()).value();
  for (int guess = 0; guess < 10; ++guess) SignIn("marta", "guess");
  RecoverPasswordByEmailRequest forgot;
  forgot.set_email("marta@example.org");
  for (int time = 0; time < 2; ++time) Call<rpc::PasswordRecovery::RecoverPasswordByEmail>(forgot);
  const auto& letters = Them().Letters();
  const auto reset = [&](const std::string& letter) {
    ResetPasswordRequest request;
    request.set_token(letter.substr(letter.rfind('=') + 1));
    request.set_new_password("Secret2");
    return Call<rpc::PasswordRecovery::ResetPassword>(request).Ok;
  };
  EXPECT_TRUE(reset(letters.back().Text));
  EXPECT_FALSE(reset(letters[letters.size() - 2].Text)) << "one new password is enough";
  EXPECT_FALSE(Them().Of(theirs));
  EXPECT_FALSE(slots.Of(session));
  EXPECT_FALSE(SignIn("marta", "Secret1").Ok);
  EXPECT_TRUE(SignIn("marta", "Secret2").Ok);
}

TEST_F(SignInTest, ANewAccountSpeaksItsDevicesLanguage) {
  RegisterRequest request;
  request.mutable_device()->set_language("de");
  request.set_user_name("marta");
  request.set_password("Secret1");
  request.add_legal()->set_accepted(true);
  ASSERT_TRUE(Call<rpc::Register::Register>(request).Ok);
  EXPECT_EQ(Them().Named("marta")->Language, "de");
}

TEST_F(SignInTest, NobodySendsMoreThanFits) {
  EXPECT_EQ(Register(std::string(Portal::LargestMessage, 'a')).Code, Status::ResourceExhausted);
}

}  // namespace
}  // namespace localportal
