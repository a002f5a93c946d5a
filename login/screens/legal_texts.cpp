#include "login/screens/legal_texts.h"

#include "engine/system.h"
#include "shell/texts/mobile_localization.h"

namespace login {

using shell::MobileLocalization;

void LegalTexts::Awake() {
  On("BTN_TermsOfUse", [this] { Get<engine::System>().OpenUrl(MobileLocalization::Get("URL_LEGAL")); });
  On("BTN_Policies", [this] { Get<engine::System>().OpenUrl(MobileLocalization::Get("URL_POLICIES")); });
}

}  // namespace login
