// The ways in: what they say to players who mistype, lose the connection or press twice.
#include "core/event_bus.h"
#include "core/log_uploader.h"
#include "core/storage/player_pref_service.h"
#include "engine/system.h"
#include "login/remembered_account.h"
#include "login/screens/password_strength.h"
#include "login/screens/screens_fixture.h"
#include "net/login_service.h"
#include "net/register_service.h"
#include "net/session_service.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/login/recovery.rpc.h"
#include "shell/screen_events.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/deeplinks/deep_link_manager.h"

using namespace stage::literals;
using engine::Status;
using login::RememberedAccount;
using testing::ElementsAre, testing::HasSubstr;

namespace {

constexpr const char* NoConnection = "Sin conexión. Comprueba tu red e inténtalo de nuevo.";

struct SignInScreens : login::ScreensStory {
  void Register(const std::string& name, const std::string& password) {
    bool isDone = false;
    stage.Get<net::RegisterService>().Register(name, password, name + "@example.com", true,
                                               {this, [&](const auto& answer) { isDone = answer.Ok; }});
    stage.RunUntil([&] { return isDone; });
  }
  void OpenResetLink(const std::string& token) {
    stage.Get<telemetry::DeepLinkManager>().SaveDeepLink(
        {"", "veltrajuegos://link?open=reset_password&token=" + token});
    Ask();
  }
};

struct LogUploader : core::ILogUploader {
  void SendLog(const std::string& userReport, engine::Reply<engine::Nothing> onComplete) override {
    Sent.push_back(userReport);
    Answer = onComplete;
  }
  std::vector<std::string> Sent;
  engine::Reply<engine::Nothing> Answer;
};

}  // namespace

TEST_F(SignInScreens, AChosenLanguageStays) {
  stage.Click("DRP_Language");
  stage.Run(0.5_s);
  stage.Shot("languages");
  stage.Click("DRP_Language_5");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Konto anlegen"));
  EXPECT_EQ(stage.Get<core::PlayerPrefService>().GetString("LANGUAGE"), "de");
}

TEST_F(SignInScreens, TheBackKeyClosesAnOpenListAndNotTheApp) {
  const auto& system = stage.Get<engine::System>();
  stage.Click("DRP_Language");
  stage.Run(0.3_s);
  stage.Press(Qt::Key_Escape);
  stage.Run(0.3_s);
  EXPECT_EQ(stage.Find("DRP_Language_5"), nullptr);
  EXPECT_FALSE(system.QuitCode());
  stage.Press(Qt::Key_Escape);
  EXPECT_TRUE(system.QuitCode());
}

TEST_F(SignInScreens, TheCursorIsWhereThereIsSomethingToWrite) {
  GoTo("BTN_AlreadyRegistered");
  EXPECT_EQ(Written(), "Username");
  Write("Username", "ana2024");
  Write("Password", "Wrong1word");
  stage.Press(Qt::Key_Return);
  stage.Run(2_s);
  EXPECT_TRUE(stage.Find("INP_Password"));
  EXPECT_EQ(Written(), "Password");
}

TEST_F(SignInScreens, TheCursorPassesANameThatIsThereAlready) {
  stage.Get<RememberedAccount>().Store({.Type = "Veltra", .Username = "ana2024", .Password = ""});
  Ask();
  GoTo("BTN_AlreadyRegistered");
  EXPECT_EQ(Written(), "Password");
}

TEST_F(SignInScreens, TermsAndPrivacyAreReadInTheBrowser) {
  stage.Click("BTN_TermsOfUse");
  stage.Click("BTN_Policies");
  const std::string web = stage.App().Setting("web");
  EXPECT_THAT(stage.Get<engine::System>().Opened(), ElementsAre(web + "/es/terms", web + "/es/privacy"));
}

TEST_F(SignInScreens, SupportGetsTheLogOnce) {
  auto& log = static_cast<LogUploader&>(stage.App().Put<core::ILogUploader>(std::make_unique<LogUploader>()));
  std::vector<bool> blocked;
  using shell::BlockingScreenEvents::OnShowBlockScreen;
  stage.Get<core::UiBus>().On<OnShowBlockScreen>(this,
                                                 [&](const auto& event) { blocked.push_back(event.screenStatus); });
  const auto& opened = stage.Get<engine::System>().Opened();
  stage.Click("BTN_ContactSupport");
  EXPECT_THAT(log.Sent, ElementsAre("Sent from login screen"));
  EXPECT_EQ(opened.size(), 0u);
  log.Answer.Fail(Status::Unavailable, "no server for logs");
  stage.Run(0.1_s);
  EXPECT_THAT(opened, ElementsAre(HasSubstr("/es?platform=")));
  EXPECT_THAT(blocked, ElementsAre(true, false));

  stage.Click("BTN_ContactSupport");
  EXPECT_EQ(log.Sent.size(), 1u);
  EXPECT_EQ(opened.size(), 2u);
}

TEST_F(SignInScreens, ARefusedSignInIsSaidWhereItBelongs) {
  struct Case {
    const char *Error, *Username, *Password;
    const char *AtUsername, *AtPassword, *Below;
  };
  constexpr const char* Wrong = "El nombre o la contraseña no son correctos";
  constexpr const char* Other = "Algo no ha ido bien. Inténtalo otra vez.";
  constexpr const char* PasswordRule = "De 6 a 15 letras y números, con mayúscula, minúscula y número";
  GoTo("BTN_AlreadyRegistered");
  for (const Case& one : std::initializer_list<Case>{
           {"ERROR_CODE_INVALID_LOGIN", "ana2024", "Secreto1", " ", " ", Wrong},
           {"ERROR_CODE_INVALID_USERNAME", "", "Secreto1",
            "De 5 a 15 letras y números, sin tildes, sin ñ y sin «veltra»", "", nullptr},
           {"ERROR_CODE_INVALID_USERNAME", "ana2024", "Secreto1", " ", " ", Wrong},
           {"ERROR_CODE_INVALID_PASSWORD", "ana2024", "", "", PasswordRule, nullptr},
           {"ERROR_CODE_INVALID_PASSWORD", "ana2024", "Secreto1", " ", " ", Wrong},
           {"ERROR_CODE_INVALID_LOGIN", "ana@example.com", "Secreto1", "Escribe tu nombre de usuario, no tu correo.",
            "", nullptr},
           {"the database is on fire", "ana2024", "Secreto1", " ", " ", Other},
       }) {
    SCOPED_TRACE(std::string(one.Error) + " for '" + one.Username + "', '" + one.Password + "'");
    Write("Username", one.Username);
    Write("Password", one.Password);
    stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::InvalidArgument, 1, one.Error);
    stage.Click("BTN_LoginVeltra");
    stage.Run(0.5_s);
    EXPECT_EQ(ErrorAt("Username"), one.AtUsername);
    EXPECT_EQ(ErrorAt("Password"), one.AtPassword);
    EXPECT_TRUE(!one.Below || stage.Shows(one.Below));
    EXPECT_EQ(TextIn("Username"), one.Username);
    EXPECT_EQ(TextIn("Password"), one.Password);
  }
}

TEST_F(SignInScreens, AShownPasswordIsHiddenAgainWhenTheFormComesBack) {
  const auto isShown = [&] {
    for (const auto* item : stage.Find("INP_Password")->findChildren<QQuickItem*>())
      if (const auto mode = item->property("echoMode"); mode.isValid()) return mode.toInt() == 0;
    return false;
  };
  GoTo("BTN_AlreadyRegistered");
  Write("Username", "ana2024");
  Write("Password", "Secreto1");
  stage.Click("BTN_ShowSecret");
  EXPECT_TRUE(isShown());
  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::ResourceExhausted, 1, "too many guesses");
  stage.Click("BTN_LoginVeltra");
  stage.Run(1_s);
  EXPECT_FALSE(isShown());
  stage.Shot("guessed too often");
}

TEST_F(SignInScreens, ErrorsGoFiveSecondsAfterTheLastOne) {
  GoTo("BTN_AlreadyRegistered");
  stage.Click("BTN_LoginVeltra");
  stage.Run(3_s);
  stage.Click("BTN_LoginVeltra");
  stage.Run(4.5_s);
  EXPECT_EQ(ErrorAt("Username"), " ");
  stage.Run(1_s);
  EXPECT_EQ(ErrorAt("Username"), "");
}

TEST_F(SignInScreens, APlayerMayWriteTheirNameInCapitalsAndPressTwice) {
  Register("ana2024", "Secreto1");
  const size_t before = Sent<rpc::Login::Login>();
  GoTo("BTN_AlreadyRegistered");
  Write("Username", " Ana2024 ");
  Write("Password", "Secreto1");
  stage.Press(Qt::Key_Return);
  stage.Press(Qt::Key_Return);
  stage.RunUntil([&] { return SignIns > 0; });
  stage.Run(1_s);
  EXPECT_EQ(SignIns, 1);
  ASSERT_EQ(Sent<rpc::Login::Login>() - before, 1u);
  const auto sent = stage.Portal().ArrivalsOf<rpc::Login::Login>().back().As<rpc::Login::Login::Request>();
  EXPECT_EQ(sent.login_user_pass().username(), "ana2024");
  EXPECT_EQ(stage.Get<RememberedAccount>().Read().Username, "Ana2024");
}

TEST_F(SignInScreens, APortalThatDoesNotAnswerHoldsNobody) {
  GoTo("BTN_AlreadyRegistered");
  Write("Username", "ana2024");
  stage.Portal().Switches().Silence(rpc::Login::Login::Path);
  stage.Click("BTN_LoginVeltra");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("Conectando…"));
  EXPECT_EQ(stage.Find("BTN_LoginVeltra"), nullptr);
  stage.Shot("connecting");
  stage.Run(20_s);
  EXPECT_FALSE(stage.Shows("Conectando…"));
  EXPECT_TRUE(stage.Shows(NoConnection));
  EXPECT_EQ(TextIn("Username"), "ana2024");

  stage.Run(6_s);
  stage.Portal().Switches().Clear();
  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::Unavailable, 99);
  GoTo("BTN_LoginVeltra");
  stage.Run(3_s);
  EXPECT_TRUE(stage.Shows(NoConnection));
}

TEST_F(SignInScreens, AFormThatFailedUnseenSaysSoWhenItIsOpened) {
  stage.Get<RememberedAccount>().Store({.Type = "Veltra", .Username = "ana2024", .Password = "Old1word"});
  stage.Get<login::MobileDirector>().ApplyAutoLogin(true);
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Find("INP_Username"), nullptr);
  stage.Click("BTN_Success");
  stage.Run(1_s);
  GoTo("BTN_AlreadyRegistered");
  EXPECT_TRUE(stage.Shows("El nombre o la contraseña no son correctos"));
  EXPECT_EQ(ErrorAt("Password"), " ");
}

TEST_F(SignInScreens, AGuestMayStillTurnBack) {
  stage.Click("BTN_LoginAsGuest");
  stage.RunUntil([&] { return stage.Shows("Acepto"); });
  stage.Run(0.2_s);
  stage.Shot("guest");
  stage.Click("BTN_Close");
  stage.Run(2_s);
  EXPECT_EQ(Sent<rpc::Login::Login>(), 0u);
  EXPECT_EQ(SignIns, 0);
  GoTo("BTN_LoginAsGuest");
  stage.RunUntil([&] { return SignIns > 0; });
  EXPECT_EQ(Sent<rpc::Login::Login>(), 1u);
}

TEST_F(SignInScreens, AMistypedAddressIsMendedWhereItStands) {
  Register("ana2024", "Secreto1");
  GoTo("BTN_AlreadyRegistered");
  GoTo("BTN_ForgotPassword");
  stage.Run(0.5_s);
  constexpr const char* Check = "Revisa esta dirección de correo";
  for (const char* address : {"", "ana", "ana@example", "ana@home@example.com"}) {
    Write("Email", address);
    stage.Click("BTN_Reset");
    EXPECT_EQ(ErrorAt("Email"), Check) << address;
  }
  EXPECT_EQ(Sent<rpc::PasswordRecovery::RecoverPasswordByEmail>(), 0u);

  Write("Email", "ana2023@example.com");  // nobody's
  GoTo("BTN_Reset");
  EXPECT_EQ(ErrorAt("Email"), Check);
  stage.Portal().Switches().Fail(rpc::PasswordRecovery::RecoverPasswordByEmail::Path, Status::Unavailable, 9);
  GoTo("BTN_Reset");
  stage.Run(8_s);
  EXPECT_TRUE(stage.Shows(NoConnection));
  stage.Portal().Switches().Clear();
  stage.Run(6_s);
  EXPECT_EQ(TextIn("Email"), "ana2023@example.com");

  Write("Email", "ana2024@example.com");
  GoTo("BTN_Reset");
  EXPECT_TRUE(stage.Shows("Te hemos enviado un correo. Abre el enlace para elegir una contraseña nueva."));
}

TEST_F(SignInScreens, ANewPasswordMustBeStrongAndWrittenTwice) {
  OpenResetLink("t1");
  constexpr const char* Twice = "Escribe dos veces la contraseña nueva";
  constexpr const char* Differ = "Las dos contraseñas no coinciden";
  constexpr const char* Rule = "De 6 a 15 letras y números, con mayúscula, minúscula y número";
  EXPECT_TRUE(stage.Shows(Rule)) << "what is refused is said before";
  struct Case {
    const char *Password, *Repeated, *Error;
  };
  for (const Case& one : std::initializer_list<Case>{{"", "", Twice},
                                                     {"Nuevo1clave", "", Twice},
                                                     {"Nuevo1clave", "nuevo1clave", Differ},
                                                     {"nuevo1clave", "nuevo1clave", Rule},
                                                     {"Nuevo1,clave", "Nuevo1,clave", Rule},
                                                     {"Nuevo1£clave", "Nuevo1£clave", Rule}}) {
    Write("Password", one.Password);
    Write("RepeatPassword", one.Repeated);
    stage.Click("BTN_Reset");
    EXPECT_EQ(ErrorAt("Password"), one.Error) << one.Password << " and " << one.Repeated;
  }
  EXPECT_EQ(Sent<rpc::PasswordRecovery::ResetPassword>(), 0u);

  Write("Password", "Nuevo 1-clave ");  // blanks vanish
  EXPECT_EQ(TextIn("Password"), "Nuevo1-clave");
  Write("RepeatPassword", "Nuevo1-clave");
  stage.Click("BTN_Reset");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Este enlace ya no funciona. Pide uno nuevo."));
  EXPECT_TRUE(stage.Get<telemetry::DeepLinkManager>().IsLastDeepLinkResetPassword());
  EXPECT_EQ(TextIn("RepeatPassword"), "Nuevo1-clave");
}

TEST(PasswordStrength, CountsWhatThePasswordHolds) {
  for (const auto& [password, strength] : std::initializer_list<std::pair<const char*, int>>{{"", 1},
                                                                                             {"a", 2},
                                                                                             {"a1", 3},
                                                                                             {"aB1", 4},
                                                                                             {"abcdef1", 4},
                                                                                             {"aBcd1", 4},
                                                                                             {"aBcde1", 5},
                                                                                             {"aBcdefghijklmn1", 5},
                                                                                             {"aBcdefghijklmno1", 4},
                                                                                             {"ñÑ", 1}})
    EXPECT_EQ(login::CheckStrength(password), strength) << password;
}
