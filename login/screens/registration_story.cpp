// New players, guests who stay, and the question for the gender.
#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/navigation_events.h"
#include "engine/system.h"
#include "login/remembered_account.h"
#include "login/screens/screens_fixture.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/login/registration.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "shell/screen_events.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using engine::Status;
using login::RememberedAccount;
using profile::UserGender, profile::UserSessionData;

namespace {

constexpr const char* NameRule = "De 5 a 15 letras y números, sin tildes, sin ñ y sin «veltra»";
constexpr const char* PasswordRule = "De 6 a 15 letras y números, con mayúscula, minúscula y número";
constexpr const char* EmailRule = "Revisa esta dirección de correo";

struct Registration : login::ScreensStory {
  void SetUp() override {
    stage.Get<core::UiBus>().On<core::OnRestartAppEvent>(this, [this](const auto&) { ++Restarts; });
  }
  // To the form's second page.
  void AcceptTerms() {
    stage.Run(0.5_s);
    stage.Click("BTN_Register");  // not yet
    EXPECT_EQ(stage.Find("INP_Username"), nullptr);
    stage.Click("TGL_Terms");
    stage.DoubleClick("BTN_Register");
    stage.Run(0.5_s);
    EXPECT_EQ(ErrorAt("Username"), "") << "there was no time to write a name";
  }
  void Fill(const std::string& name, const std::string& password, const std::string& email) {
    Write("Username", name);
    Write("Password", password);
    Write("Email", email);
  }
  int Restarts = 0;
};

}  // namespace

TEST_F(Registration, ANewPlayerIsToldWhatIsWrongAndThenPlays) {
  Ask();
  stage.Get<RememberedAccount>().SetLogged(true);  // left over from a sign-in that failed: nobody is a guest here
  GoTo("BTN_RegisterByEmail");
  AcceptTerms();
  struct Case {
    const char *Name, *Password, *Email;
    const char *AtName, *AtPassword, *AtEmail;
  };
  for (const Case& one : std::initializer_list<Case>{
           {"ana2", "Secreto1", "ana@example.com", NameRule, "", ""},
           {"anaanaanaanaana2", "Secreto1", "ana@example.com", NameRule, "", ""},
           {"ana20", "secreto1", "ana@example.com", "", PasswordRule, ""},
           {"ana20", "Sec12", "ana@example.com", "", PasswordRule, ""},
           {"ana20", "Secreto1", "ana@example", "", "", EmailRule},
       }) {
    Fill(one.Name, one.Password, one.Email);
    stage.Click("BTN_Register");
    SCOPED_TRACE(std::string(one.Name) + " " + one.Password + " " + one.Email);
    EXPECT_EQ(ErrorAt("Username"), one.AtName);
    EXPECT_EQ(ErrorAt("Password"), one.AtPassword);
    EXPECT_EQ(ErrorAt("Email"), one.AtEmail);
  }
  EXPECT_EQ(Sent<rpc::Register::Register>(), 0u);

  Fill("Ana2024", "Secre to1", "ana@example.com");
  stage.Press(Qt::Key_Return);
  stage.Press(Qt::Key_Return);
  stage.RunUntil([&] { return SignIns > 0; });
  stage.Run(1_s);
  EXPECT_EQ(Sent<rpc::Register::Register>(), 1u);
  EXPECT_EQ(Restarts, 1);
  const auto account = stage.Get<RememberedAccount>().Read();
  EXPECT_EQ(account.Type + " " + account.Username + " " + account.Password, "Veltra ana2024 Secreto1");
  EXPECT_TRUE(stage.Get<RememberedAccount>().IsLogged());
}

TEST_F(Registration, ARefusalIsShownAtTheFieldWhoeverWroteIt) {
  Ask();
  GoTo("BTN_RegisterByEmail");
  AcceptTerms();
  Fill("ana2024", "Secreto1", "ana@example.com");
  struct Case {
    const char *Error, *Field, *Text;
  };
  for (const Case& one : std::initializer_list<Case>{
           {"ERROR_CODE_USER_ALREADY_EXIST", "Username", "Este nombre ya está ocupado"},
           {"user already exist", "Username", "Este nombre ya está ocupado"},
           {"invalid username", "Username", NameRule},
           {"invalid password", "Password", PasswordRule},
           {"ERROR_CODE_EMAIL_ALREADY_EXIST", "Email", "Este correo ya tiene una cuenta"},
           {"mail already exist", "Email", "Este correo ya tiene una cuenta"},
           {"invalid email", "Email", EmailRule},
       }) {
    stage.Portal().Switches().Fail(rpc::Register::Register::Path, Status::InvalidArgument, 1, one.Error);
    GoTo("BTN_Register");
    EXPECT_EQ(ErrorAt(one.Field), one.Text) << one.Error;
    EXPECT_EQ(TextIn("Password"), "Secreto1");
  }
  const auto refuse = [&](Status code, const char* error) {
    stage.Portal().Switches().Fail(rpc::Register::Register::Path, code, 9, error);
    stage.Click("BTN_Register");
    stage.Run(3_s);
  };
  refuse(Status::Internal, "out of paper");
  EXPECT_TRUE(stage.Shows("Algo no ha ido bien. Inténtalo otra vez."));
  refuse(Status::Unavailable, "");
  EXPECT_TRUE(stage.Shows("Sin conexión. Comprueba tu red e inténtalo de nuevo."));
  refuse(Status::InvalidArgument, "terms and conditions required for registration");
  EXPECT_TRUE(stage.Shows("Acepta primero las condiciones de uso"));
  EXPECT_EQ(stage.Find("INP_Username"), nullptr) << "Back at the first page";

  GoTo("BTN_Close");  // what failed holds nobody up
  stage.Run(1_s);
  GoTo("BTN_AlreadyRegistered");
  EXPECT_TRUE(stage.Find("INP_Username"));
}

TEST_F(Registration, AKeyboardOnTheScreenLeavesTheFieldInSight) {
  Ask();
  GoTo("BTN_RegisterByEmail");
  AcceptTerms();
  constexpr double Keyboard = 560;
  stage.Find("panel")->setProperty("keyboardHeight", Keyboard);
  for (const char* field : {"Username", "Email", "Password"}) {
    Write(field, "a");
    stage.Run(0.5_s);
    const auto* item = stage.Find(std::string("INP_") + field);
    const QRectF place = item->mapRectToScene(QRectF(0, 0, item->width(), 96));
    EXPECT_LE(place.bottom(), 1080 - Keyboard) << field;
    EXPECT_GE(place.top(), 0) << field;
  }
  stage.Shot("keyboard");
}

TEST_F(Registration, APortalThatDoesNotAnswerHoldsNobody) {
  Ask();
  GoTo("BTN_RegisterByEmail");
  AcceptTerms();
  Fill("ana2024", "Secreto1", "ana@example.com");
  stage.Portal().Switches().Silence(rpc::Register::Register::Path);
  GoTo("BTN_Register");
  stage.Shot("sending");
  stage.Click("BTN_Close");  // not now: the account may be on its way
  stage.Run(20_s);
  EXPECT_TRUE(stage.Shows("Sin conexión. Comprueba tu red e inténtalo de nuevo."));
  EXPECT_EQ(TextIn("Password"), "Secreto1");
  GoTo("BTN_Close");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("BTN_AlreadyRegistered"));
}

TEST_F(Registration, AGuestWhoRegistersStaysTheSamePlayer) {
  const auto guest = stage::SignIn(stage);
  stage.Get<RememberedAccount>().StoreGuest();
  const int64_t chips = stage.Get<UserSessionData>().Chips;
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::GuestToUserScene);
  AcceptTerms();
  Fill("Ana2024", "Secreto1", "ana@example.com");
  stage.Click("BTN_Register");
  stage.RunUntil([&] { return Restarts > 0; });
  EXPECT_EQ(Sent<rpc::Register::Register>(), 0u);

  stage.Restart();
  Ask();
  GoTo("BTN_AlreadyRegistered");
  Write("Username", "ana2024");
  Write("Password", "Secreto1");
  stage.Click("BTN_LoginVeltra");
  stage.RunUntil([&] { return SignIns > 0; });
  EXPECT_EQ(stage.Get<net::SessionService>().UserId(), guest.UserId);
  EXPECT_GE(stage.Get<UserSessionData>().Chips, chips);
}

TEST_F(Registration, WhatThePortalDidLateIsTold) {
  stage::SignIn(stage);
  stage.Get<RememberedAccount>().StoreGuest();
  stage.Portal().Switches().Delay(rpc::Register::ConvertGuest::Path, 22);
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::GuestToUserScene);
  AcceptTerms();
  Fill("ana2024", "Secreto1", "ana@example.com");
  stage.Click("BTN_Register");
  stage.Run(20.5_s);
  EXPECT_TRUE(stage.Shows("Sin conexión. Comprueba tu red e inténtalo de nuevo."));
  EXPECT_EQ(Restarts, 0);
  stage.RunUntil([&] { return Restarts > 0; });
  EXPECT_EQ(stage.Get<RememberedAccount>().Read().Username, "ana2024");
}

TEST_F(Registration, NobodysOwnNewNameIsTaken) {
  Ask();
  GoTo("BTN_RegisterByEmail");
  AcceptTerms();
  Fill("ana2024", "Secreto1", "ana@example.com");
  stage.Portal().Switches().LoseAnswer(rpc::Register::Register::Path, 5);
  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::Unavailable, 5);
  stage.Click("BTN_Register");
  stage.Run(6_s);
  EXPECT_TRUE(stage.Shows("Sin conexión. Comprueba tu red e inténtalo de nuevo."));
  Write("Password", "Secreto2");
  stage.Click("BTN_Register");  // the account is there since the first time
  stage.RunUntil([&] { return SignIns > 0; });
  const auto account = stage.Get<RememberedAccount>().Read();
  EXPECT_EQ(account.Username + " " + account.Password, "ana2024 Secreto1");
}

TEST_F(Registration, TheBackKeyAndTheCursorServeAGuestToo) {
  stage::SignIn(stage);
  stage.Get<RememberedAccount>().StoreGuest();
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::GuestToUserScene);
  stage.Run(0.5_s);
  stage.Click("BTN_TermsOfUse");
  EXPECT_EQ(stage.Get<engine::System>().Opened().size(), 1u);
  AcceptTerms();
  EXPECT_EQ(Written(), "Username");
  Fill("ana2024", "short", "ana@example.com");
  stage.Press(Qt::Key_Return);
  stage.Run(0.5_s);
  EXPECT_EQ(Written(), "Password");
  stage.Shot("written");
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_EQ(TextIn("Username"), "ana2024") << "what is written isn't thrown away by mistake";
  for (const char* field : {"Username", "Password", "Email"}) Write(field, "");
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::GuestToUserScene));
}

TEST_F(Registration, ATouchBesideTheFormKeepsWhatIsWritten) {
  Ask();
  for (const bool isNew : {true, false}) {
    GoTo(isNew ? "BTN_RegisterByEmail" : "BTN_AlreadyRegistered");
    if (isNew) AcceptTerms();
    Write("Username", "ana2024");
    GoTo("BTN_ClosePopup");
    stage.Run(1_s);
    EXPECT_EQ(TextIn("Username"), "ana2024");
    GoTo("BTN_Close");
    stage.Run(1_s);
    EXPECT_TRUE(stage.Find("BTN_AlreadyRegistered"));
  }
}

TEST_F(Registration, AGenderIsChosenWhereTheAppNeedsIt) {
  stage::SignIn(stage);
  int closed = 0;
  stage.Get<core::UiBus>().On<shell::OnGenderPopUpClosed>(this, [&](const auto&) { ++closed; });
  const auto open = [&] {
    stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::ChooseGenderScene);
    stage.Run(2_s);
  };
  open();
  stage.Shot("pointer");
  stage.Click("TGL_Male");
  stage.DoubleClick("TGL_Female");
  stage.Run(0.5_s);
  stage.Shot("chosen");
  EXPECT_TRUE(stage.Find("TGL_Female")->property("on").toBool()) << "a double touch is one";
  stage.Click("TGL_Female");  // taken back
  stage.Click("BTN_Continue");
  EXPECT_EQ(Sent<rpc::Profile::Update>(), 0u);
  stage.Click("BTN_Close");
  stage.Run(2_s);
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(stage.Get<UserSessionData>().Gender, UserGender::Invalid);

  open();
  stage.Click("TGL_Female");
  stage.Portal().Switches().Fail(rpc::Profile::Update::Path, Status::Unavailable, 99);
  stage.Click("BTN_Continue");
  stage.Run(1_s);
  stage.Portal().Switches().Clear();  // there was no line for a second
  stage.Run(3_s);
  EXPECT_FALSE(stage.IsOpen("ChooseGenderScene"));
  EXPECT_EQ(closed, 2);
  EXPECT_EQ(stage.Get<UserSessionData>().Gender, UserGender::Female);
  EXPECT_THAT(stage.Get<UserSessionData>().UserAvatar, testing::HasSubstr("avatar.png?gender=girl&size=sd"));
}

TEST_F(Registration, AGenderThatIsNotSavedIsSaid) {
  stage::SignIn(stage);
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::ChooseGenderScene);
  stage.Run(1_s);
  stage.Portal().Switches().Fail(rpc::Profile::Update::Path, Status::Internal, 9);
  stage.Click("TGL_Male");
  stage.Click("BTN_Continue");
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen("ChooseGenderScene"));
  EXPECT_TRUE(stage.Shows("Algo no ha ido bien. Inténtalo otra vez."));
  EXPECT_EQ(stage.Get<UserSessionData>().Gender, UserGender::Invalid);
}

TEST_F(Registration, ANewPlayerFromFacebookMustAcceptTheTermsButNeedNotChoose) {
  Ask();
  stage.Get<login::MobileDirector>().checkedGender = false;
  GoTo("BTN_RegisterWithFacebook");
  stage.Run(1_s);
  stage.Click("BTN_Continue");
  EXPECT_TRUE(stage.Shows("Acepta primero las condiciones de uso"));
  stage.Click("TGL_Terms");
  stage.Click("BTN_Continue");
  stage.RunUntil([&] { return SignIns > 0; });
  EXPECT_EQ(Sent<rpc::Profile::Update>(), 0u);
}
