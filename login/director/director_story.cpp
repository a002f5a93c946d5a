// Signing in by hand, on the real screens.
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "engine/doors/sign_in.h"
#include "engine/system.h"
#include "friends/facebook_friends.h"
#include "localportal/accounts/accounts.h"
#include "login/director/mobile_director.h"
#include "login/remembered_account.h"
#include "net/register_service.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "quillongames/api/login/login.rpc.h"
#include "stage/stage.h"
#include "telemetry/deeplinks/deep_link_manager.h"

using namespace stage::literals;
using engine::Status;
using login::MobileDirector, login::RememberedAccount;
using Shown = login::MobileDirectorStatus;

namespace {

struct DirectorStory : stage::Story, engine::Owner {
  void SetUp() override { Ask(); }
  void Ask() {
    m_signIns = 0;
    Director().OnLoginComplete.Remove(this);
    Director().OnLoginComplete.Add(this, [this] {
      ++m_signIns;
      Director().Hide();
    });
    Director().Show();
    stage.Run(1_s);
  }
  MobileDirector& Director() { return stage.Get<MobileDirector>(); }
  RememberedAccount& Remembered() { return stage.Get<RememberedAccount>(); }
  std::string UserId() { return stage.Get<net::SessionService>().UserId(); }

  void GoTo(const char* button, Shown status) {
    stage.Click(button);
    stage.Run(1_s);
    EXPECT_EQ(Director().CurrentStatus(), status);
  }
  void ExpectSignedIn() {
    stage.RunUntil([&] { return m_signIns > 0; });
    stage.Run(1_s);
    EXPECT_EQ(m_signIns, 1);
    EXPECT_THAT(stage.Scenes().Loaded(), testing::IsEmpty());
    EXPECT_TRUE(Remembered().IsLogged());
  }
  void ExpectError(const char* text) {
    stage.Run(1_s);
    EXPECT_EQ(m_signIns, 0);
    EXPECT_TRUE(stage.Shows(text)) << text;
    stage.Click("BTN_Success");
    stage.Run(1_s);
    EXPECT_EQ(Director().CurrentStatus(), Shown::MainStatus);
    EXPECT_TRUE(stage.Find("BTN_AlreadyRegistered"));
  }

  std::string Register(const std::string& name, const std::string& password) {
    std::string player;
    stage.Get<net::RegisterService>().Register(name, password, name + "@example.com", true,
                                               {this, [&](const auto& answer) { player = answer.Data.UserId; }});
    stage.RunUntil([&] { return !player.empty(); });
    return player;
  }

 private:
  int m_signIns = 0;
};

constexpr const char* FacebookTrouble =
    "No hemos podido entrar con Facebook. Inténtalo de nuevo o elige otra forma de entrar.";

}  // namespace

TEST_F(DirectorStory, TheLastOfSeveralWishesCounts) {
  Director().UpdateCurrentStatusRequested(Shown::EmailStatus);
  Director().UpdateCurrentStatusRequested(Shown::LoginStatus);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("EmailViewScene"));
  EXPECT_TRUE(stage.IsOpen("LoginViewScene"));
  GoTo("BTN_ClosePopup", Shown::MainStatus);
  EXPECT_FALSE(stage.IsOpen("LoginViewScene"));
}

TEST_F(DirectorStory, AKnownPlayerSignsIn) {
  const std::string player = Register("ana2024", "Secreto1");
  GoTo("BTN_AlreadyRegistered", Shown::LoginStatus);
  stage.Type("INP_Username", "ana2024");
  stage.Type("INP_Password", "Secreto");
  stage.Click("BTN_LoginVeltra");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("INP_Password")) << "The form is back";
  EXPECT_FALSE(Remembered().IsLogged());

  stage.Type("INP_Password", "1");  // what was typed is still there
  stage.Click("BTN_LoginVeltra");
  ExpectSignedIn();
  EXPECT_EQ(UserId(), player);
}

TEST_F(DirectorStory, ALateAnswerDoesNotChangeWhoPlays) {
  Register("ana2024", "Secreto1");
  stage.Portal().Switches().Delay(rpc::Login::Login::Path, 30);
  GoTo("BTN_AlreadyRegistered", Shown::LoginStatus);
  stage.Type("INP_Username", "ana2024");
  stage.Type("INP_Password", "Secreto1");
  stage.Click("BTN_LoginVeltra");
  stage.Run(21_s);
  GoTo("BTN_Close", Shown::MainStatus);
  stage.Portal().Switches().Clear();
  stage.Click("BTN_LoginAsGuest");
  ExpectSignedIn();
  const std::string guest = UserId();
  stage.Run(15_s);
  EXPECT_EQ(UserId(), guest);
}

TEST_F(DirectorStory, AGuestEntersAlsoWhenTheAccountExists) {
  stage.Click("BTN_LoginAsGuest");
  ExpectSignedIn();
  const std::string guest = UserId();

  stage.Restart();
  Ask();
  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::AlreadyExists, 2, "user already exist");
  stage.Click("BTN_LoginAsGuest");
  ExpectSignedIn();
  EXPECT_EQ(UserId(), guest);
}

TEST_F(DirectorStory, FacebookAndGoogleOpenTheDoor) {
  stage.Click("BTN_RegisterWithFacebook");
  ExpectSignedIn();
  EXPECT_EQ(Remembered().Read().Type, "Facebook");
  EXPECT_EQ(Remembered().Read().Username, "Robin Vale");
  EXPECT_TRUE(stage.Get<profile::UserSessionData>().UserLinks.contains(profile::UserLinkPlatforms::Facebook));

  stage.ChangeDevice();
  Ask();
  stage.Click("BTN_RegisterWithGoogle");
  ExpectSignedIn();
  EXPECT_EQ(Remembered().Read().Type, "Google");
}

TEST_F(DirectorStory, FriendsFromFacebookComeWithTheirPlayerOnly) {
  const auto hasFriends = [] { return !friends::FacebookFriends::Read().empty(); };
  stage.Get<engine::PlayFacebook>().GraphAnswer =
      engine::Result<std::string>::Success(R"({"name":"Ana","friends":{"data":[{"id":"7","name":"Leo"}]}})");
  stage.Click("BTN_LoginAsGuest");
  ExpectSignedIn();
  Ask();
  stage.Click("BTN_RegisterWithFacebook");
  ExpectSignedIn();
  EXPECT_TRUE(hasFriends()) << "though somebody else has played last";
  Ask();
  stage.Click("BTN_LoginAsGuest");
  ExpectSignedIn();
  EXPECT_FALSE(hasFriends());
}

TEST_F(DirectorStory, WhoTurnsBackAtFacebookMayChooseAgain) {
  auto& facebook = stage.Get<engine::PlayFacebook>();
  facebook.AnswerNext(Status::Cancelled);
  stage.Click("BTN_RegisterWithFacebook");
  ExpectError(FacebookTrouble);

  facebook.GraphAnswer = engine::Result<std::string>::Failure(Status::Unavailable, "no data");
  stage.Click("BTN_RegisterWithFacebook");
  ExpectError(FacebookTrouble);

  facebook.Be({});  // a sign-in that gives no token
  facebook.SignOut();
  stage.Click("BTN_RegisterWithFacebook");
  ExpectError(FacebookTrouble);
}

TEST_F(DirectorStory, FacebookThatCannotStartIsNoDeadEnd) {
  stage.Get<engine::PlayFacebook>().RefuseStart();
  stage.Click("BTN_RegisterWithFacebook");
  ExpectError(FacebookTrouble);
}

TEST_F(DirectorStory, APortalThatStaysSilentAfterFacebookIsNoDeadEnd) {
  stage.Portal().Switches().Silence(rpc::Login::Login::Path);
  stage.Click("BTN_RegisterWithFacebook");
  stage.Run(21_s);
  ExpectError(FacebookTrouble);
}

TEST_F(DirectorStory, ANewPlayerFromFacebookMayBeAskedForTheGender) {
  Director().checkedGender = false;
  stage.Click("BTN_RegisterWithFacebook");
  stage.Run(1_s);
  EXPECT_EQ(Director().CurrentStatus(), Shown::RegisterFbStatus);
  stage.Click("BTN_ClosePopup");  // and may skip it
  ExpectSignedIn();
}

TEST_F(DirectorStory, AForgottenPasswordIsReplacedByTheLinkInTheLetter) {
  const std::string player = Register("ana2024", "Secreto1");
  GoTo("BTN_AlreadyRegistered", Shown::LoginStatus);
  GoTo("BTN_ForgotPassword", Shown::EmailStatus);
  stage.Type("INP_Email", "ana2024@example.com");
  stage.Click("BTN_Reset");
  ExpectError("Te hemos enviado un correo. Abre el enlace para elegir una contraseña nueva.");

  const std::string letter = stage.Portal().Get<localportal::Accounts>().Letters().at(0).Text;
  const std::string link =
      "veltrajuegos://link?open=reset_password&token=" + letter.substr(letter.find_last_of(" =") + 1);
  const auto openAndChoose = [&](const std::string& password) {
    stage.Get<telemetry::DeepLinkManager>().SaveDeepLink({"", link});
    Ask();
    EXPECT_EQ(Director().CurrentStatus(), Shown::ResetPassStatus);
    stage.Type("INP_Password", password);
    stage.Type("INP_RepeatPassword", password);
    stage.Click("BTN_Reset");
  };
  openAndChoose("Nuevo1clave");
  ExpectSignedIn();
  EXPECT_EQ(UserId(), player);
  EXPECT_EQ(Remembered().Read().Password, "Nuevo1clave");

  openAndChoose("Nuevo1clave");  // used up, but it has brought this password: its answer may have got lost
  ExpectSignedIn();

  openAndChoose("Nuevo2clave");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("INP_Password"));
  GoTo("BTN_Close", Shown::MainStatus);
}

TEST_F(DirectorStory, TheBackKeyLeavesTheAppFromTheMainScreenOnly) {
  auto& system = stage.Get<engine::System>();
  GoTo("BTN_AlreadyRegistered", Shown::LoginStatus);
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(system.QuitCode());
  EXPECT_EQ(Director().CurrentStatus(), Shown::MainStatus);
  Director().ShowInfoPopup("MAIL_SENT");
  stage.Run(1_s);
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(system.QuitCode());
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  stage.Press(Qt::Key_Escape);
  EXPECT_EQ(system.QuitCode(), 0);
}

TEST_F(DirectorStory, ARestartInTheMiddleLeavesNothingBehind) {
  GoTo("BTN_AlreadyRegistered", Shown::LoginStatus);
  stage.Get<core::GameManager>().ReLaunchApp();
  stage.Run(1_s);
  EXPECT_FALSE(Director().IsShown());
  EXPECT_THAT(stage.Scenes().Loaded(), testing::IsEmpty());
  Ask();
  GoTo("BTN_AlreadyRegistered", Shown::LoginStatus);
}
