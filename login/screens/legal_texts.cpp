#include "login/screens/legal_texts.h"

#include "core/configuration/settings.h"
#include "engine/app.h"
#include "engine/system.h"
#include "shell/texts/mobile_localization.h"

namespace login {

using shell::MobileLocalization;
using shell::operator""_text;

namespace {

void OpenLegalText(const char* setting, const char* text) {
  auto& app = engine::App::Current();
  app.Get<engine::System>().OpenUrl(app.Setting(setting, core::OwnAddress(MobileLocalization::Get(text))));
}

}  // namespace

void OpenTermsOfUse() { OpenLegalText("terms-address", "URL_LEGAL"_text); }
void OpenPrivacyPolicy() { OpenLegalText("privacy-address", "URL_POLICIES"_text); }

void LegalTexts::Awake() {
  On("BTN_TermsOfUse", OpenTermsOfUse);
  On("BTN_Policies", OpenPrivacyPolicy);
}

}  // namespace login
