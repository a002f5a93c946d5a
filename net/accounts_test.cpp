// Signing in, registering, converting, linking and recovering, against the local portal.
#include <gmock/gmock.h>

#include "engine/device.h"
#include "localportal/accounts/accounts.h"
#include "net/introduction.h"
#include "net/link_accounts_service.h"
#include "net/login_service.h"
#include "net/network.h"
#include "net/register_service.h"
#include "net/session_service.h"
#include "quillongames/api/login/links.rpc.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/login/recovery.rpc.h"
#include "quillongames/api/login/registration.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "quillongames/api/session/session.rpc.h"
#include "stage/stage.h"

using namespace stage::literals;
using namespace quillongames::api::login;
using net::OnLogin;
using net::OnLoginEvent;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

std::vector<std::string> steps;  // who heard of the last sign-in, in order

const net::ReadsLogin reads([](const OnLoginEvent& event, const LoginResponse&) {
  const auto& session = engine::App::Current().Get<net::SessionService>();
  steps.push_back(session.UserId() == event.UserId ? "reader, after the session" : "reader too early");
});

struct AccountsTest : stage::Story, engine::Owner {
  AccountsTest() { Listen(); }
  void Listen() {
    steps.clear();
    stage.Get<core::F7nBus>().On<OnLoginEvent>(this, [](const OnLoginEvent&) { steps.push_back("bus"); });
  }

  template <class T>
  engine::Result<T> Outcome(const std::function<void(engine::Reply<T>)>& call) {
    std::vector<engine::Result<T>> answers;
    call({this, [&](const engine::Result<T>& answer) {
            answers.push_back(answer);
            steps.push_back("caller");
          }});
    stage.RunUntil([&] { return !answers.empty(); });
    stage.Run(0.1_s);
    EXPECT_EQ(answers.size(), 1u);
    return answers.at(0);
  }
  OnLogin PlayAsGuest() {
    return Outcome<OnLoginEvent>([&](auto reply) { Login().LoginGuest(DeviceId(), reply); });
  }
  OnLogin SignIn(const std::string& name, const std::string& password) {
    return Outcome<OnLoginEvent>([&](auto reply) { Login().LoginVeltrajuegos(name, password, reply); });
  }
  OnLogin Register(const std::string& name, const std::string& password, const std::string& email = {}) {
    return Outcome<OnLoginEvent>(
        [&](auto reply) { stage.Get<net::RegisterService>().Register(name, password, email, true, reply); });
  }

  net::LoginService& Login() { return stage.Get<net::LoginService>(); }
  net::SessionService& Session() { return stage.Get<net::SessionService>(); }
  std::string DeviceId() { return stage.Get<engine::Device>().Id(); }
  template <class Method>
  auto Last() {
    return stage.Portal().ArrivalsOf<Method>().back().template As<typename Method::Request>();
  }
};

}  // namespace

TEST_F(AccountsTest, AGuestIsKnownAgainOnTheSameDeviceOnly) {
  const OnLogin first = PlayAsGuest();
  ASSERT_TRUE(first.Ok) << first.Error;
  EXPECT_TRUE(first.Data.IsNewUser && first.Data.IsGuest);
  EXPECT_FALSE(first.Data.Username.empty());
  EXPECT_THAT(steps, ElementsAre("reader, after the session", "bus", "caller"));

  stage.Restart();
  const OnLogin again = PlayAsGuest();
  EXPECT_EQ(again.Data.UserId, first.Data.UserId);
  EXPECT_FALSE(again.Data.IsNewUser);

  stage.ChangeDevice();
  EXPECT_NE(PlayAsGuest().Data.UserId, first.Data.UserId);
}

TEST_F(AccountsTest, ARegisteredPlayerSignsInAnywhere) {
  const OnLogin registered = Register("marta", "Secret1", "marta@example.org");
  ASSERT_TRUE(registered.Ok) << registered.Error;
  EXPECT_THAT(steps, ElementsAre("reader, after the session", "bus", "caller"));
  EXPECT_EQ(Session().Password(), "Secret1");
  const auto request = Last<rpc::Register::Register>();
  EXPECT_TRUE(request.client().engine_version().empty());
  EXPECT_FALSE(Last<rpc::Register::Register>().device().id().empty());

  stage.ChangeDevice();
  Listen();
  const OnLogin wrong = SignIn("marta", "secret1");
  EXPECT_THAT(wrong.Error, HasSubstr("ERROR_CODE_INVALID_PASSWORD"));
  EXPECT_THAT(steps, ElementsAre("caller"));
  EXPECT_TRUE(Session().Token().empty());
  EXPECT_EQ(SignIn("marta", "Secret1").Data.UserId, registered.Data.UserId);
  EXPECT_THAT(Register("Marta", "Other1").Error, HasSubstr("ERROR_CODE_USER_ALREADY_EXIST"));
}

TEST_F(AccountsTest, AnAnswerWithoutATokenIsAFailureThatNobodyElseHearsOf) {
  stage.Portal().On<rpc::Login::Login>([](const localportal::Caller&, const LoginRequest&) { return LoginResponse(); });
  const OnLogin answer = PlayAsGuest();
  EXPECT_FALSE(answer.Ok);
  EXPECT_EQ(answer.Error, "");
  EXPECT_THAT(steps, ElementsAre("caller"));
}

TEST_F(AccountsTest, EachSignInKeepsItsOwnPassword) {
  Register("marta", "Secret1");
  Outcome<OnLoginEvent>([&](auto reply) { Login().LoginGoogle("google-token", reply); });
  EXPECT_EQ(Session().Password(), "");

  Register("pedro", "Secret2");
  std::map<std::string, std::string> passwords;
  stage.Get<core::F7nBus>().On<OnLoginEvent>(
      this, [&](const OnLoginEvent& event) { passwords[event.Username] = event.Password; });
  Login().LoginVeltrajuegos("marta", "Secret1", {});
  Login().LoginVeltrajuegos("pedro", "Secret2", {});
  stage.Run(0.1_s);
  EXPECT_THAT(passwords, ElementsAre(std::pair("marta", "Secret1"), std::pair("pedro", "Secret2")));
}

TEST_F(AccountsTest, AGuestBecomesARegularPlayerInTheRunningSession) {
  const std::string userId = PlayAsGuest().Data.UserId;
  const std::string token = Session().Token();
  const auto [name, password] = net::GetGuestCredentials(DeviceId());
  int told = 0;
  stage.Get<core::UiBus>().On<net::OnConvertGuestEvent>(this, [&](const net::OnConvertGuestEvent&) { ++told; });
  const auto convert = [&](const std::string& newName) {
    return Outcome<net::OnConvertGuestEvent>([&](auto reply) {
      stage.Get<net::RegisterService>().ConvertGuest({name, password}, newName, "Secret1", {}, reply);
    });
  };
  EXPECT_THAT(convert("!").Error, HasSubstr("invalid username"));
  EXPECT_TRUE(Session().IsGuest());
  EXPECT_EQ(told, 0);
  ASSERT_TRUE(convert("marta").Ok);
  EXPECT_EQ(told, 1);
  EXPECT_FALSE(Session().IsGuest());
  EXPECT_EQ(Session().Username() + Session().Password() + Session().Token(), "martaSecret1" + token);
  EXPECT_EQ(SignIn("marta", "Secret1").Data.UserId, userId);
}

TEST_F(AccountsTest, AFirstNameAndANumberNameWhoComesFromElsewhere) {
  PlayAsGuest();
  const auto [name, password] = net::GetGuestCredentials(DeviceId());
  const auto converted = Outcome<net::OnConvertGuestEvent>([&](auto reply) {
    stage.Get<net::RegisterService>().ConvertGuestFacebook({name, password}, "Ana de la Cruz", "token", "7", reply);
  });
  ASSERT_TRUE(converted.Ok) << converted.Error;
  ASSERT_THAT(Session().Username(), testing::StartsWith("Ana"));
  const int number = std::stoi(Session().Username().substr(3));
  EXPECT_TRUE(number >= 999'999 && number <= 1'234'567) << number;
}

TEST_F(AccountsTest, AnAccountElsewhereIsLinkedToOnePlayerOnly) {
  auto& links = stage.Get<net::LinkAccountsService>();
  const auto link = [&](const char* token = "google-token") {
    return Outcome<LinkToThirdPartyResponse>([&](auto reply) { links.LinkToGoogle(token, reply); });
  };
  const std::string marta = Register("marta", "Secret1").Data.UserId;
  EXPECT_TRUE(link().Ok);
  const auto second = link("another one's");  // from a device that hasn't heard of the first
  EXPECT_TRUE(!second.Ok && !net::AlreadyLinked(second)) << second.Error;
  EXPECT_EQ(Outcome<OnLoginEvent>([&](auto reply) { Login().LoginGoogle("google-token", reply); }).Data.UserId, marta);

  Register("pedro", "Secret2");
  const auto refused = link();
  EXPECT_TRUE(!refused.Ok && net::AlreadyLinked(refused)) << refused.Error;

  SignIn("marta", "Secret1");
  EXPECT_TRUE(Outcome<UnlinkToThirdPartyResponse>([&](auto reply) { links.UnLinkToGoogle(reply); }).Ok);
  SignIn("pedro", "Secret2");
  EXPECT_TRUE(link().Ok);
}

TEST_F(AccountsTest, ALetterGivesBackAForgottenAccount) {
  Register("marta", "Secret1", "marta@example.org");
  const auto ask = [&](const std::string& email) {
    return Outcome<google::protobuf::Empty>([&](auto reply) { Login().RequestNewPassword(email, reply); }).Ok;
  };
  EXPECT_FALSE(ask("nobody@example.org"));
  EXPECT_EQ(Last<rpc::PasswordRecovery::RecoverPasswordByEmail>().language(), "en");
  stage.ChangeDevice();
  EXPECT_TRUE(ask("marta@example.org"));
  EXPECT_EQ(Last<rpc::PasswordRecovery::RecoverPasswordByEmail>().language(), "english");

  const std::string letter = stage.Portal().Get<localportal::Accounts>().Letters().back().Text;
  const std::string token = letter.substr(letter.rfind('=') + 1);
  const auto reset = [&] {
    return Outcome<ResetPasswordResponse>([&](auto reply) { Login().ResetPassword("Secret9", token, reply); });
  };
  EXPECT_EQ(reset().Data.user_name(), "marta");
  EXPECT_THAT(reset().Error, HasSubstr("ERROR_CODE_INVALID_TOKEN"));
  EXPECT_TRUE(SignIn("marta", "Secret9").Ok);
}

TEST_F(AccountsTest, ALostAnswerIsNoRefusal) {
  auto& switches = stage.Portal().Switches();
  PlayAsGuest();
  const auto [name, password] = net::GetGuestCredentials(DeviceId());
  const auto convert = [&](const std::string& token) {  // each sign-in at the other company brings a new one
    return Outcome<net::OnConvertGuestEvent>([&](auto reply) {
      stage.Get<net::RegisterService>().ConvertGuestGoogle({name, password}, "Ana", token, "7", reply);
    });
  };
  switches.LoseAnswer(rpc::Register::ConvertGuest::Path, 5);
  EXPECT_TRUE(convert("first").MayHaveHappened);
  EXPECT_TRUE(convert("second").Ok);

  switches.LoseAnswer(rpc::Register::Register::Path, 2);
  EXPECT_TRUE(Register("marta", "Secret1", "marta@example.org").Ok);

  const auto& letters = stage.Portal().Get<localportal::Accounts>().Letters();
  const size_t before = letters.size();
  switches.LoseAnswer(rpc::PasswordRecovery::RecoverPasswordByEmail::Path, 5);
  for (const bool arrives : {false, true})
    EXPECT_EQ(Outcome<google::protobuf::Empty>([&](auto reply) {
                Login().RequestNewPassword("marta@example.org", reply);
              }).Ok,
              arrives);
  EXPECT_EQ(letters.size(), before + 1);
  const std::string letter = letters.back().Text;
  switches.LoseAnswer(rpc::PasswordRecovery::ResetPassword::Path, 2);
  const auto reset = Outcome<ResetPasswordResponse>(
      [&](auto reply) { Login().ResetPassword("Secret9", letter.substr(letter.rfind('=') + 1), reply); });
  EXPECT_EQ(reset.Data.user_name(), "marta");
  EXPECT_TRUE(SignIn("marta", "Secret9").Ok);  // a new password ends what was signed in with the old one

  const auto link = [&] {
    return Outcome<LinkToThirdPartyResponse>(
        [&](auto reply) { stage.Get<net::LinkAccountsService>().LinkToFacebook("facebook-token", reply); });
  };
  switches.LoseAnswer(rpc::Links::LinkToThirdParty::Path, 5);  // all that the call tries
  EXPECT_TRUE(link().MayHaveHappened);
  EXPECT_TRUE(link().Ok) << "It is the player's own";
}

TEST_F(AccountsTest, AnAttemptThatWasGivenUpChangesNothing) {
  Register("marta", "Secret1");
  const std::string guest = PlayAsGuest().Data.UserId;
  stage.Portal().Switches().Delay(rpc::Login::Login::Path, 5);
  {
    struct : engine::Owner {
    } screen;
    Login().LoginVeltrajuegos("marta", "Secret1", {&screen, [](const auto&) {}});
  }
  stage.Run(6_s);
  EXPECT_EQ(Session().UserId(), guest);
}

TEST_F(AccountsTest, TheSessionIsKeptAliveWhateverTheGameDoes) {
  using Beat = rpc::SessionService::Heartbeat;
  PlayAsGuest();
  const auto start = Last<rpc::SessionService::Start>();
  EXPECT_EQ(start.user_id(), Session().UserId());
  EXPECT_EQ(start.attributes().size(), 23u);
  EXPECT_EQ(start.attributes().at("adID") + start.attributes().at("UAID"), "") << "A desktop has no such ids";
  PlayAsGuest();  // a second sign-in, still one heartbeat at a time
  stage.Loop().SetTimeScale(0);
  stage.Run(199_s);
  EXPECT_THAT(stage.Portal().ArrivalsOf<Beat>(), IsEmpty());
  stage.Run(1001_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<Beat>().size(), 6u);
  EXPECT_EQ(Last<Beat>().id(), Session().SessionID());
  EXPECT_EQ(stage.Portal().ArrivalsOf<Beat>().back().Who.Entry("x-session-id"), Session().SessionID());

  const auto abandoned =
      Outcome<quillongames::api::session::AbandonResponse>([&](auto reply) { Session().AbandonSession(reply); });
  EXPECT_TRUE(abandoned.Ok) << abandoned.Error;  // it had not lapsed
  stage.Run(300_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<Beat>().size(), 6u);
}

TEST_F(AccountsTest, TheBackendKnowsWhichGameWasOpened) {
  using Set = rpc::SessionService::Set;
  Session().SetParentGameId("rummy");
  stage.Settle();
  EXPECT_THAT(stage.Portal().ArrivalsOf<Set>(), IsEmpty());
  PlayAsGuest();
  EXPECT_EQ(Last<rpc::SessionService::Start>().attributes().at("parentGameId"), "rummy");
  Session().SetParentGameId("poker");
  Session().SetParentGameId("poker");
  stage.Settle();
  ASSERT_EQ(stage.Portal().ArrivalsOf<Set>().size(), 1u);
  EXPECT_EQ(Last<Set>().attributes().at("parentGameId"), "poker");
}
