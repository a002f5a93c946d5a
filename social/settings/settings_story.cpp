// The settings on the real screen.
#include <gmock/gmock.h>

#include "core/configuration/ferronide_core.h"
#include "core/configuration/settings.h"
#include "core/event_bus.h"
#include "core/log_uploader.h"
#include "core/navigation.h"
#include "core/navigation_events.h"
#include "core/storage/player_pref_service.h"
#include "engine/doors/sign_in.h"
#include "engine/system.h"
#include "engine/web.h"
#include "localportal/accounts/accounts.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "net/register_service.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "quillongames/api/login/links.rpc.h"
#include "quillongames/api/login/registration.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "shell/neighbours.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using engine::Status;
using login::RememberedAccount;
using profile::UserLinkPlatforms, profile::UserSessionData;
using shell::MobileLocalization;
using testing::ElementsAre, testing::HasSubstr, testing::UnorderedElementsAre;

namespace {

struct Toasts : shell::IToasts {
  void ShowToast(const std::string& text, bool isPositive) override {
    Shown.push_back((isPositive ? "+ " : "- ") + text);
  }
  std::vector<std::string> Shown;
};

struct LogUploader : core::ILogUploader {
  void SendLog(const std::string& userReport, engine::Reply<engine::Nothing> onComplete) override {
    Sent.push_back(userReport);
    onComplete.Fail(Status::Unavailable, "no server for logs");
  }
  std::vector<std::string> Sent;
};

struct Settings : stage::Story, engine::Owner {
  void SetUp() override {
    m_toasts = static_cast<Toasts*>(&stage.App().Put<shell::IToasts>(std::make_unique<Toasts>()));
  }
  void SignInAsGuest() {
    stage::SignIn(stage);
    stage.Get<RememberedAccount>().StoreGuest();
  }
  void SignInAsAna() {
    bool isDone = false;
    stage.Get<net::RegisterService>().Register("ana2024", "Secreto1", "ana@example.com", true,
                                               {this, [&](const auto& answer) { isDone = answer.Ok; }});
    stage.RunUntil([&] { return isDone; });
    stage.Get<RememberedAccount>().Store({.Type = "Veltra", .Username = "ana2024", .Password = "Secreto1"});
  }
  void Open() {
    stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::SettingsScene);
    stage.Run(0.6_s);
  }
  bool IsEnabled(const char* button) { return stage.Find(button)->isEnabled(); }
  std::vector<std::string> TakeToasts() { return std::exchange(m_toasts->Shown, {}); }
  const std::vector<std::string>& Opened() { return stage.Get<engine::System>().Opened(); }

 private:
  Toasts* m_toasts = nullptr;
};

}  // namespace

TEST_F(Settings, SoundAndLanguageStayAsThePlayerWantsThem) {
  SignInAsGuest();
  Open();
  stage.Click("TGL_Sound");
  EXPECT_FALSE(stage.Get<shell::SoundService>().Enabled());
  stage.Click("BTN_Languages");
  stage.Run(0.3_s);
  stage.Click("BTN_Language_de");
  stage.Run(0.3_s);
  EXPECT_TRUE(stage.Shows("Einstellungen"));
  EXPECT_EQ(stage.Get<core::PlayerPrefService>().GetString("LANGUAGE"), "de");
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Profile::SetMainLanguage>().size(), 1u);
  stage.Shot("German");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("SettingsScene"));
  stage.Restart();
  EXPECT_FALSE(stage.Get<shell::SoundService>().Enabled());
}

TEST_F(Settings, APlayerLinksOtherCompaniesAndHearsHowItWent) {
  SignInAsAna();
  Open();
  EXPECT_TRUE(stage.Shows("Conecta tu cuenta con:"));
  EXPECT_EQ(stage.Find("BTN_GuestToUser"), nullptr);

  stage.Get<engine::PlayFacebook>().AnswerNext(Status::Cancelled);
  stage.Click("BTN_LinkFB");
  stage.Run(0.5_s);
  EXPECT_THAT(TakeToasts(), ElementsAre("- Facebook no ha confirmado tu identidad. Inténtalo de nuevo."));
  EXPECT_TRUE(IsEnabled("BTN_LinkFB"));

  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto other = accounts.Create("leo", false);
  accounts.AddProof(other.Id, "facebook", "facebook-token");
  stage.Click("BTN_LinkFB");
  stage.Run(0.5_s);
  EXPECT_THAT(TakeToasts(), ElementsAre("- Esa cuenta de Facebook ya es de otro jugador."));
  accounts.RemoveProof(other.Id, "facebook");

  stage.Click("BTN_LinkFB");
  stage.Run(1_s);
  EXPECT_THAT(TakeToasts(), ElementsAre("+ Tu cuenta ya está conectada con Facebook."));
  EXPECT_TRUE(stage.Get<UserSessionData>().UserLinks.contains(UserLinkPlatforms::Facebook));
  EXPECT_FALSE(stage.IsOpen("RewardScene")) << "There are no chips for it";

  stage.Get<UserSessionData>().UserPasswordConversionReward = 5000;
  stage.Click("BTN_LinkGO");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("RewardScene"));
  EXPECT_TRUE(stage.Shows("Tu cuenta ya está conectada con Google."));
  EXPECT_EQ(stage.Get<RememberedAccount>().Read().Type, "Veltra");
}

TEST_F(Settings, ASecondAccountOfACompanyIsRefusedInPlainWords) {
  SignInAsAna();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.AddProof(accounts.Named("ana2024")->Id, "google", "from another device");
  Open();
  stage.Click("BTN_LinkGO");
  stage.Run(0.5_s);
  EXPECT_THAT(TakeToasts(), ElementsAre("- Tu cuenta ya está conectada con otra cuenta de Google."));
  EXPECT_TRUE(stage.Get<UserSessionData>().UserLinks.contains(UserLinkPlatforms::Google));
}

TEST_F(Settings, ALinkIsTakenOffWhenThePlayerIsSure) {
  SignInAsAna();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto ana = accounts.Named("ana2024")->Id;
  Open();
  for (const char* button : {"BTN_LinkFB", "BTN_LinkGO"}) {
    stage.Click(button);
    stage.Run(1_s);
  }
  TakeToasts();
  const auto ask = [&](const char* button) {
    stage.Click(button);
    stage.Run(1_s);
  };
  ask("BTN_LinkFB");
  EXPECT_TRUE(stage.Shows("¿Desconectar Facebook?"));
  stage.Shot("sure");
  ask("BTN_Decline");
  EXPECT_THAT(accounts.ProofsOf(ana), UnorderedElementsAre("facebook", "google"));

  stage.Get<MobileLocalization>().SetLanguage("de");
  // The answer gets lost for good. The next touch finds that it is done.
  stage.Portal().Switches().LoseAnswer(rpc::Links::UnlinkToThirdParty::Path, 99);
  ask("BTN_LinkFB");
  stage.Shot("sure in German");
  ask("BTN_Success");
  stage.Run(25_s);
  EXPECT_THAT(TakeToasts(), ElementsAre("- Keine Verbindung: Wir wissen noch nicht, ob es geklappt hat."));
  stage.Portal().Switches().Clear();
  ask("BTN_LinkFB");
  ask("BTN_Success");
  EXPECT_THAT(TakeToasts(), ElementsAre("+ Facebook ist nicht mehr verbunden."));
  EXPECT_THAT(accounts.ProofsOf(ana), ElementsAre("google"));
  stage.Shot("one is left");

  // Whoever came in by Google would be a newcomer at the next start.
  stage.Get<RememberedAccount>().Store({.Type = "Google", .Username = "Ana", .Password = "token", .UserId = "1"});
  ask("BTN_LinkGO");
  stage.Shot("how to");
  EXPECT_TRUE(stage.Shows("1. Hier Facebook verbinden\n2. Abmelden\n3. Mit Facebook anmelden\n4. Hier Google trennen"));
  ask("BTN_Success");
  EXPECT_THAT(accounts.ProofsOf(ana), ElementsAre("google"));
}

TEST_F(Settings, AGuestBecomesAPlayerByGoogle) {
  SignInAsGuest();
  const std::string player = stage.Get<net::SessionService>().UserId();
  int restarts = 0;
  stage.Get<core::UiBus>().On<core::OnRestartAppEvent>(this, [&](const auto&) { ++restarts; });
  Open();
  EXPECT_TRUE(stage.Shows("Conserva tus fichas en todos tus dispositivos:"));
  stage.Click("BTN_LinkGO");
  stage.RunUntil([&] { return restarts > 0; });
  const auto account = stage.Get<RememberedAccount>().Read();
  EXPECT_EQ(account.Type, "Google");
  std::string now;
  stage.Get<net::LoginService>().LoginGoogle(account.Password,
                                             {this, [&](const auto& answer) { now = answer.Data.UserId; }});
  stage.RunUntil([&] { return !now.empty(); });
  EXPECT_EQ(now, player);
}

TEST_F(Settings, AGuestMayTryAgainWhenThePortalStaysSilent) {
  SignInAsGuest();
  Open();
  stage.Portal().Switches().Silence(rpc::Register::ConvertGuest::Path);
  stage.Click("BTN_LinkGO");
  stage.Run(21_s);
  EXPECT_THAT(TakeToasts(), ElementsAre("- Sin conexión: aún no sabemos si ha salido bien."));
  EXPECT_EQ(stage.Get<RememberedAccount>().Read().Type, "Guest");
}

TEST_F(Settings, HelpIsFoundAlsoWithoutAServerForLogs) {
  auto& log = static_cast<LogUploader&>(stage.App().Put<core::ILogUploader>(std::make_unique<LogUploader>()));
  SignInAsAna();
  Open();
  stage.Click("BTN_Support");
  stage.Run(1_s);
  EXPECT_THAT(Opened(), ElementsAre(HasSubstr("/es?platform=")));
  Open();
  stage.Click("BTN_TermsOfUse");
  stage.Run(1_s);
  EXPECT_EQ(Opened().back(), stage.App().Setting("web") + "/es/terms");

  Open();
  stage.Click("BTN_Help");
  stage.Run(1_s);
  stage.Shot("report");
  stage.Type("INP_Text", "No suena");
  stage.Press(Qt::Key_Return);
  stage.Run(1_s);
  EXPECT_THAT(log.Sent, ElementsAre("", "No suena"));
  EXPECT_THAT(TakeToasts(), ElementsAre(HasSubstr("- ")));
  EXPECT_EQ(stage.Find("INP_Text")->property("text"), "No suena") << "It can be sent again";
}

TEST_F(Settings, EachAddressHasItsPageInEachLanguage) {
  auto addresses = std::vector{stage.Get<core::FerronideCore>().GetConfiguration().androidStoreUrl};
  for (const std::string language : MobileLocalization::Languages) {
    stage.Get<MobileLocalization>().SetLanguage(language);
    for (const char* page : {"URL_HELP_SUPPORT", "URL_LEGAL", "URL_POLICIES", "URL_ACCOUNT"})
      addresses.push_back(core::OwnAddress(MobileLocalization::Get(page)));
  }
  std::set<std::string> pages;
  for (const auto& address : addresses) {
    std::optional<engine::WebAnswer> answer;
    stage.Get<engine::Web>().Get(address, {this, [&](const auto& told) { answer = told.Data; }});
    stage.RunUntil([&] { return answer.has_value(); });
    EXPECT_EQ(answer->Status, 200) << address;
    pages.insert(answer->Body);
  }
  EXPECT_EQ(pages.size(), addresses.size());
}

TEST_F(Settings, AnOperatorNamesTheTerms) {
  stage.Device().Settings["terms-address"] = "https://terms.example";
  stage.Restart();
  SetUp();
  SignInAsAna();
  Open();
  stage.Click("BTN_TermsOfUse");
  stage.Run(1_s);
  EXPECT_THAT(Opened(), ElementsAre("https://terms.example"));
}

TEST_F(Settings, TheBackKeyKeepsWhoIsAskedAboutSigningOut) {
  SignInAsGuest();
  stage.Get<MobileLocalization>().SetLanguage("de");
  Open();
  stage.Click("BTN_Logout");
  stage.Run(1_s);
  stage.Shot("question");
  EXPECT_TRUE(stage.Shows(MobileLocalization::Get("QUIT_POPUP_GUEST")));
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::SettingsScene));
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}

TEST_F(Settings, NoTextIsCutInAnyLanguage) {
  const auto lookAt = [&](const std::string& whose) {
    Open();
    for (const char* language : MobileLocalization::Languages) {
      stage.Get<MobileLocalization>().SetLanguage(language);
      stage.Run(0.2_s);
      stage.Shot(whose + "-" + language);
      for (auto* label : stage.Scenes().Window().contentItem()->findChildren<QQuickItem*>())
        if (label->isVisible() && label->property("truncated").toBool())
          ADD_FAILURE() << language << ": " << label->property("text").toString().toStdString();
    }
    stage.Click("BTN_Close");
    stage.Run(1_s);
  };
  SignInAsGuest();
  lookAt("guest");
  SignInAsAna();
  lookAt("player");
}
