// Every screen of the sign-in in every language: no text may be cut off.
#include "core/navigation.h"
#include "login/screens/account_form.h"
#include "login/screens/screens_fixture.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/deeplinks/deep_link_manager.h"

using namespace stage::literals;
using login::AccountForm;
using shell::MobileLocalization;

namespace {

struct SignInLanguages : login::ScreensStory {
  void LookAt(const char* screen) {
    stage.Run(0.5_s);
    for (const char* language : MobileLocalization::Languages) {
      stage.Get<MobileLocalization>().SetLanguage(language);
      stage.Run(0.3_s);
      stage.Shot(std::string(screen) + "-" + language);
      for (auto* label : stage.Scenes().Window().contentItem()->findChildren<QQuickItem*>())
        if (label->isVisible() && label->property("truncated").toBool())
          ADD_FAILURE() << screen << " in " << language << ": " << label->property("text").toString().toStdString();
    }
  }
  void Show(const char* field, const char* error) {
    engine::Scenes::FindIn<AccountForm>(&stage.Scenes().Window())->ShowError(field, error);
  }
};

}  // namespace

TEST_F(SignInLanguages, NoTextIsCut) {
  LookAt("main");
  GoTo("BTN_AlreadyRegistered");
  Show(AccountForm::Username, "ERROR_CODE_INVALID_USERNAME");
  Show(AccountForm::Whole, "SIGN_IN_NO_CONNECTION");
  LookAt("login");
  GoTo("BTN_ForgotPassword");
  Show(AccountForm::Email, "ERROR_CODE_INVALID_EMAIL");
  LookAt("email");
  GoTo("BTN_Close");
  stage.Click("BTN_RegisterByEmail");
  LookAt("terms");
  stage.Click("TGL_Terms");
  stage.Click("BTN_Register");
  LookAt("account");
  Show(AccountForm::Username, "ERROR_CODE_INVALID_USERNAME");
  Show(AccountForm::Password, "ERROR_CODE_INVALID_PASSWORD");
  Show(AccountForm::Email, "ERROR_CODE_EMAIL_ALREADY_EXIST");
  LookAt("refused");
  stage.Get<telemetry::DeepLinkManager>().SaveDeepLink({"", "veltrajuegos://link?open=reset_password&token=t"});
  Ask();
  Show(AccountForm::Password, "ERROR_CODE_INVALID_PASSWORD");
  LookAt("password");
  stage.Get<login::MobileDirector>().Hide();
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::ChooseGenderScene);
  LookAt("gender");
}
