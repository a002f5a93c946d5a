// What happens between the app's first frame and somebody being signed in.
#include <gmock/gmock.h>

#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "engine/doors/sign_in.h"
#include "localportal/accounts/accounts.h"
#include "login/autologin/sign_in_step.h"
#include "login/director/mobile_director.h"
#include "login/new_accounts.h"
#include "login/remembered_account.h"
#include "login/sign_in_popup.h"
#include "net/introduction.h"
#include "net/register_service.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "quillongames/api/login/login.rpc.h"
#include "quillongames/api/login/registration.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"
#include "telemetry/deeplinks/deep_link_manager.h"

using namespace stage::literals;
using engine::Status;
using login::MobileDirector, login::MobileDirectorStatus, login::RememberedAccount;

namespace {

struct StartUpTest : stage::Story, engine::Owner {
  // Runs the start-up's sign-in until somebody is signed in or the player is asked.
  void StartUp() {
    Begin();
    stage.RunUntil([&] { return m_isSignedIn || IsAsked() || !m_failure.empty(); });
    stage.Run(0.1_s);
  }
  void Begin() {
    m_isSignedIn = false;
    m_failure.clear();
    auto* scene = stage.Open<stage::ProbeController>().InScene();
    auto* made = stage.Scenes().Spawn("SignInStep", *scene);
    engine::Scenes::FindIn<login::VeltraJuegosLogin_StartupElement>(made)->Initialize(
        core::StartupRun({this, [this](const engine::Result<engine::Nothing>& ended) {
                            m_isSignedIn = ended.Ok;
                            m_failure = ended.Error;
                          }}));
  }
  void StartAgain() {
    stage.Restart();
    StartUp();
  }

  bool IsSignedIn() const { return m_isSignedIn; }
  // The step has failed, and would be tried again: the key of what the player reads then.
  const std::string& Failure() const { return m_failure; }
  bool IsAsked() { return stage.Get<MobileDirector>().IsShown(); }
  std::string UserId() { return stage.Get<net::SessionService>().UserId(); }
  RememberedAccount& Remembered() { return stage.Get<RememberedAccount>(); }
  size_t SignInsSent() { return stage.Portal().ArrivalsOf<rpc::Login::Login>().size(); }

  void BecomeRegular(const std::string& name, const std::string& password) {
    const auto guest = net::GetGuestCredentials(stage.Get<engine::Device>().Id());
    bool isDone = false;
    stage.Get<net::RegisterService>().ConvertGuest({guest.Username, guest.Password}, name, password, "ana@example.com",
                                                   {this, [&](const auto& answer) { isDone = answer.Ok; }});
    stage.RunUntil([&] { return isDone; });
    Remembered().Store({.Type = "Veltra", .Username = name, .Password = password});
  }

 private:
  bool m_isSignedIn = false;
  std::string m_failure;
};

}  // namespace

TEST_F(StartUpTest, ANewPlayerPlaysAtOnceAndComesBackAsTheSameGuest) {
  StartUp();
  EXPECT_TRUE(IsSignedIn());
  EXPECT_FALSE(IsAsked());
  const std::string guest = UserId();
  EXPECT_EQ(stage.Get<core::PlayerPrefService>().GetInt("FTUE", 7), 0);

  stage.Get<core::PlayerPrefService>().SetInt("FTUE", 1);
  stage.Run(2_s);  // it has reached the account
  StartAgain();
  EXPECT_TRUE(IsSignedIn());
  EXPECT_EQ(UserId(), guest);
  EXPECT_EQ(stage.Get<core::PlayerPrefService>().GetInt("FTUE", 7), 1) << "The tutorial is not shown again";
}

TEST_F(StartUpTest, AGuestWhoRegistersKeepsTheChips) {
  StartUp();
  const std::string player = UserId();
  const int64_t chips = stage.Get<profile::UserSessionData>().Chips;
  BecomeRegular("Ana2024", "Secreto1");
  StartAgain();
  EXPECT_TRUE(IsSignedIn());
  EXPECT_EQ(UserId(), player);
  EXPECT_FALSE(stage.Get<net::SessionService>().IsGuest());
  EXPECT_GE(stage.Get<profile::UserSessionData>().Chips, chips);
}

TEST_F(StartUpTest, WhoSignedOutIsAskedAndNotMadeAGuest) {
  StartUp();
  Remembered().Forget();
  StartAgain();
  EXPECT_FALSE(IsSignedIn());
  EXPECT_TRUE(IsAsked());
  EXPECT_TRUE(Remembered().Read().Username.empty());
}

TEST_F(StartUpTest, ALostLineCostsNobodyTheAccount) {
  for (const char* type : {"", "Veltra", "Facebook"}) {
    SCOPED_TRACE(type);
    if (*type) Remembered().Store({.Type = type, .Username = "ana2024", .Password = "Secreto1", .UserId = "7"});
    stage.Portal().Switches().Silence(rpc::Login::Login::Path);
    StartUp();
    EXPECT_EQ(Failure(), "NETWORK_ERROR_CONNECTION");
    stage.Portal().Switches().Clear();
    stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::Unavailable, 5);
    StartUp();
    EXPECT_EQ(Failure(), "NETWORK_ERROR_CONNECTION");
    EXPECT_FALSE(IsAsked());
    EXPECT_EQ(Remembered().Read().Type, type);
  }
}

TEST_F(StartUpTest, AGuestLeavesThePlayersOwnAccountAtHand) {
  Remembered().Store({.Type = "Veltra", .Username = "ana2024", .Password = "Secreto1"});
  Remembered().StoreGuest();
  EXPECT_EQ(Remembered().Read().Type, "Guest");
  EXPECT_EQ(Remembered().Read().Password, net::GetGuestCredentials(stage.Get<engine::Device>().Id()).Password);
  Remembered().Forget();
  EXPECT_EQ(Remembered().Chosen().Username + " " + Remembered().Chosen().Password, "ana2024 Secreto1");
}

TEST_F(StartUpTest, TheKeyringKnowsWhoPlaysWhenThePreferencesAreLost) {
  StartUp();
  const std::string player = UserId();
  BecomeRegular("ana2024", "Secreto1");
  stage.Restart();  // the last app has written them
  std::filesystem::remove(stage.Device().DataFolder / "preferences.txt");
  StartAgain();
  EXPECT_TRUE(IsSignedIn());
  EXPECT_EQ(UserId(), player);
}

// A portal may answer so after the password was changed elsewhere.
TEST_F(StartUpTest, ARegisteredPlayerDoesNotWakeUpAsAGuest) {
  StartUp();
  const std::string player = UserId();
  BecomeRegular("ana2024", "Secreto1");
  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::InvalidArgument, 1, "ERROR_CODE_INVALID_LOGIN");
  StartAgain();
  EXPECT_FALSE(IsSignedIn());
  EXPECT_TRUE(IsAsked());
  EXPECT_TRUE(stage.Shows("El nombre o la contraseña no son correctos"));
  EXPECT_EQ(Remembered().Read().Username, "ana2024");
  StartAgain();
  EXPECT_EQ(UserId(), player);
}

TEST_F(StartUpTest, WithoutAKeyringPlayersReadOnceWhyTheyAreAsked) {
  stage.Device().Settings["keyring"] = "none";
  StartAgain();
  BecomeRegular("ana2024", "Secreto1");
  for (const bool isTold : {true, false}) {
    StartAgain();
    stage.Run(1_s);
    EXPECT_TRUE(IsAsked());
    EXPECT_EQ(stage.Get<login::SignInPopup>().IsThere(), isTold);
    stage.Shot(isTold ? "told" : "asked again");
  }
}

// The app still knows the password, and only it has changed; or nobody is to be signed in.
TEST_F(StartUpTest, WithoutAKeyringOneReadsWhatHasHappenedFirst) {
  stage.Device().Settings["keyring"] = "none";
  StartAgain();
  BecomeRegular("ana2024", "Secreto1");
  Remembered().Store({.Type = "Veltra", .Username = "ana2024", .Password = "Old1word"});
  StartUp();
  EXPECT_TRUE(stage.Shows("Tu contraseña ha cambiado. Vuelve a entrar."));
  stage.Click("BTN_Success");
  stage.Run(1_s);
  StartUp();
  stage.Run(1_s);
  EXPECT_TRUE(IsAsked());
  EXPECT_FALSE(stage.Get<login::SignInPopup>().IsThere());
}

TEST_F(StartUpTest, WithoutAKeyringFacebookIsNotToBlame) {
  stage.Device().Settings["keyring"] = "none";
  StartAgain();
  Remembered().Store({.Type = "Facebook", .Username = "ana", .Password = "token"});
  StartAgain();
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("NO_KEYRING")));
}

TEST_F(StartUpTest, AKeyringThatIsOpenedLateStillKnowsTheAccount) {
  StartUp();
  const std::string player = UserId(), device = stage.Get<engine::Device>().Id();
  BecomeRegular("ana2024", "Secreto1");
  stage.Device().Sandbox->IsLocked = true;
  stage.Restart();
  Begin();
  stage.Run(60_s);
  EXPECT_FALSE(IsAsked());
  EXPECT_EQ(stage.Get<engine::Device>().Id(), "") << "A new one would take the old one's place";
  stage.Device().Sandbox->IsLocked = false;
  stage.RunUntil([&] { return IsSignedIn() || IsAsked(); });
  EXPECT_EQ(UserId(), player);
  EXPECT_EQ(stage.Get<engine::Device>().Id(), device);

  stage.Device().Settings["keyring"] = "closed";  // the player refuses to open it
  StartAgain();
  EXPECT_TRUE(IsAsked());
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("KEYRING_CLOSED")));
  stage.Shot("it stayed closed");
  stage.Device().Settings.erase("keyring");
  StartAgain();
  EXPECT_EQ(UserId(), player);
}

TEST_F(StartUpTest, AKeyringThatWasClosedAtASignOutForgetsThePlayerOnceItIsOpen) {
  const RememberedAccount::Account ana = {.Type = "Veltra", .Username = "ana2024", .Password = "Secreto1"};
  StartUp();
  BecomeRegular(ana.Username, ana.Password);
  stage.Device().Settings["keyring"] = "closed";
  StartAgain();
  Remembered().Store(ana);
  Remembered().Forget();
  stage.Device().Settings.erase("keyring");
  StartAgain();
  EXPECT_TRUE(IsAsked());
  EXPECT_EQ(Remembered().Chosen().Username + Remembered().Chosen().Password, "");
  Remembered().Store(ana);
  StartAgain();
  EXPECT_TRUE(IsSignedIn()) << "who signs in anew is remembered";
}

TEST_F(StartUpTest, AKeyringThatWasLockedBeforeASignOutForgetsThePlayer) {
  StartUp();
  BecomeRegular("ana2024", "Secreto1");
  const auto known = stage.Device().Sandbox->Secrets;
  Remembered().Forget();
  stage.Device().Sandbox->Secrets = known;
  StartAgain();
  EXPECT_EQ(Remembered().Chosen().Username + Remembered().Chosen().Password, "");
}

TEST_F(StartUpTest, ANewGuestIsNotThePlayerWhoHasSignedOut) {
  auto& accounts = stage.Get<login::NewAccounts>();
  auto& switches = stage.Portal().Switches();
  const RememberedAccount::Account ana = {.Type = "Veltra", .Username = "ana2024", .Password = "Secreto1"};
  switches.LoseAnswer(rpc::Register::Register::Path, 5);
  switches.Fail(rpc::Login::Login::Path, Status::Unavailable, 5);
  accounts.Register(ana, {}, true, {});
  stage.Run(9_s);
  switches.Clear();
  const auto isFound = [&] {
    std::optional<bool> found;
    accounts.Recover(true, {this, [&](const auto& answer) { found = answer.Ok; }});
    stage.RunUntil([&] { return found.has_value(); });
    return found.value();
  };
  accounts.Forget({.Type = "Guest", .Username = "ana2024"});
  EXPECT_TRUE(isFound()) << "the account is there, and nobody has signed out of it";
  accounts.Register(ana, {}, true, {});
  accounts.Forget({.Type = "Veltra", .Username = "Ana2024", .Password = "Secreto2"});
  EXPECT_FALSE(isFound());
}

TEST_F(StartUpTest, AnAccountThatWasMadeLateIsFound) {
  StartUp();
  const std::string player = UserId();
  stage.Portal().Switches().Delay(rpc::Register::ConvertGuest::Path, 22);
  const auto guest = net::GetGuestCredentials(stage.Get<engine::Device>().Id());
  const auto ask = [&](const net::RegisterService::Converted& reply) {
    stage.Get<net::RegisterService>().ConvertGuest({guest.Username, guest.Password}, "ana2024", "Secreto1", {}, reply);
  };
  stage.Get<login::NewAccounts>().Convert({.Type = "Veltra", .Username = "ana2024", .Password = "Secreto1"}, ask, {});
  stage.Run(20.5_s);
  StartAgain();  // too early: the guest is still one
  EXPECT_EQ(UserId(), player);
  EXPECT_EQ(Remembered().Read().Type, "Guest");
  stage.Run(5_s);
  StartAgain();
  EXPECT_EQ(UserId(), player);
  EXPECT_EQ(Remembered().Read().Type + " " + Remembered().Read().Username, "Veltra ana2024");
}

TEST_F(StartUpTest, AGuestWhoBecameAPlayerUnseenIsAskedAndNotReplaced) {
  StartUp();
  const std::string device = stage.Get<engine::Device>().Id();
  const auto guest = net::GetGuestCredentials(device);
  const auto ask = [&](const net::RegisterService::Converted& reply) {
    stage.Get<net::RegisterService>().ConvertGuest({guest.Username, guest.Password}, "ana2024", "Secreto1", {}, reply);
  };
  stage.Portal().Switches().Delay(rpc::Register::ConvertGuest::Path, 5);
  stage.Get<login::NewAccounts>().Convert({.Type = "Veltra", .Username = "ana2024", .Password = "Secreto1"}, ask, {});
  stage.Run(1_s);
  // A machine without a keyring knows only itself after the app has ended.
  stage.Device().Settings["keyring"] = "none";
  stage.Device().Sandbox->Secrets = {{"device-id", device}};
  stage.Restart();
  stage.Run(5_s);
  for (const bool isTold : {true, false}) {
    StartAgain();
    EXPECT_TRUE(IsAsked());
    EXPECT_EQ(stage.Get<login::SignInPopup>().IsThere(), isTold);
  }
}

TEST_F(StartUpTest, AWrongPasswordIsSaidAndTheAccountStaysRemembered) {
  StartUp();
  BecomeRegular("ana2024", "Secreto1");
  Remembered().Store({.Type = "Veltra", .Username = "ana2024", .Password = "Old1word"});
  StartAgain();
  EXPECT_TRUE(IsAsked());
  EXPECT_TRUE(stage.Shows("Tu contraseña ha cambiado. Vuelve a entrar."));
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EXPECT_EQ(Remembered().Read().Username, "ana2024");
}

TEST_F(StartUpTest, AnAccountWithoutItsPasswordIsForgottenWithoutAWord) {
  Remembered().Store({.Type = "Veltra", .Username = "ana2024"});
  StartUp();
  EXPECT_TRUE(IsAsked());
  EXPECT_EQ(SignInsSent(), 0u);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EXPECT_FALSE(Remembered().IsLogged());
}

TEST_F(StartUpTest, AGuestWhoIsKnownAlreadyIsTriedOnceMoreOnly) {
  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::AlreadyExists, 1, "ERROR_CODE_USER_ALREADY_EXIST");
  StartUp();
  EXPECT_TRUE(IsSignedIn());
  EXPECT_EQ(Remembered().Read().Type, "Guest");

  stage.ChangeDevice();
  const size_t before = SignInsSent();
  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::AlreadyExists, 9, "ERROR_CODE_USER_ALREADY_EXIST");
  StartUp();
  EXPECT_TRUE(IsAsked());
  EXPECT_EQ(SignInsSent() - before, 2u);
  EXPECT_TRUE(stage.Shows("Algo no ha ido bien. Inténtalo otra vez."));
}

TEST_F(StartUpTest, AccountsOfOtherCompaniesSignInByThemselves) {
  Remembered().Store({.Type = "Facebook", .Username = "Robin", .Password = "facebook's token", .UserId = "42"});
  StartUp();
  EXPECT_TRUE(IsSignedIn());
  const auto sent = stage.Portal().ArrivalsOf<rpc::Login::Login>().back().As<rpc::Login::Login::Request>();
  EXPECT_EQ(sent.login_facebook().id() + " " + sent.login_facebook().token(), "42 facebook's token");
  const std::string player = UserId();

  StartAgain();
  EXPECT_EQ(UserId(), player);

  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::InvalidArgument, 1, "ERROR_CODE_INVALID_TOKEN");
  StartAgain();
  EXPECT_TRUE(IsAsked());
  EXPECT_TRUE(stage.Shows("No hemos podido entrar con Facebook. Inténtalo de nuevo o elige otra forma de entrar."));
}

TEST_F(StartUpTest, AnOutdatedGoogleTokenIsRenewedOnce) {
  Remembered().Store({.Type = "Google"});
  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::Unauthenticated, 1, "invalid token");
  StartUp();
  EXPECT_TRUE(IsSignedIn());
  EXPECT_TRUE(stage.Get<engine::PlayGoogle>().WasAsked("SignOut"));

  stage.Portal().Switches().Fail(rpc::Login::Login::Path, Status::Unauthenticated, 9, "invalid token");
  const size_t before = SignInsSent();
  StartAgain();
  EXPECT_TRUE(IsAsked());
  EXPECT_EQ(SignInsSent() - before, 2u);
}

TEST_F(StartUpTest, ALinkToANewPasswordCountsBeforeTheAccount) {
  StartUp();
  stage.Restart();
  stage.Get<telemetry::DeepLinkManager>().SaveDeepLink({"", "veltrajuegos://link?open=reset_password&token=t1"});
  StartUp();
  EXPECT_FALSE(IsSignedIn());
  EXPECT_EQ(stage.Get<MobileDirector>().CurrentStatus(), MobileDirectorStatus::ResetPassStatus);
  stage.Click("BTN_ClosePopup");  // the letter is an old one
  StartAgain();
  EXPECT_TRUE(IsSignedIn()) << "Nothing is forgotten";

  stage.ChangeDevice();
  stage.Get<telemetry::DeepLinkManager>().SaveDeepLink({"", "veltrajuegos://link?open=reset_password"});
  StartUp();
  EXPECT_TRUE(IsSignedIn()) << "A link without a token can reset nothing";
}
