#include "login/screens/mobile_main_controller.h"

#include "content/language_provider_service.h"
#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "login/contact_support.h"
#include "shell/texts/mobile_localization.h"

namespace login {

using shell::MobileLocalization;

void MobileMainController::Init() {
  Set(m_version, "v " + Get<engine::Device>().Facts().AppVersion);

  On("BTN_RegisterByEmail", [this] { OnRegisterByEmail(); });
  On("BTN_AlreadyRegistered", [this] { OnAlreadyRegistered(); });
  On("BTN_LoginAsGuest", [this] { OnLoginAsGuest(); });
  On("BTN_RegisterWithFacebook", [this] { OnRegisterByFacebook(); });
  On("BTN_RegisterWithGoogle", [this] { OnRegisterByGoogle(); });
  On("BTN_ContactSupport", [this] { ContactSupport(); });
  OnSelect("DRP_Language", [this](int index) { ChangeLanguage(index); });
}

void MobileMainController::ChangeLanguage(int index) {
  const std::string language = MobileLocalization::Languages.at(size_t(index));
  auto& preferences = Get<core::PlayerPrefService>();
  preferences.SetString(core::PlayerPrefUtils::LanguageKey, language);
  preferences.Save();
  Get<MobileLocalization>().SetLanguage(language);
  Get<content::LanguageProviderService>().SetLanguage(language);
}

// The log is sent once.
void MobileMainController::ContactSupport() {
  constexpr auto Here = shell::ContactCS::ContactSupportOrigin::LoginScreen;
  if (std::exchange(m_isLogSent, true)) return shell::ContactCS::ShowCustomerService(Here);
  login::ContactSupport(Here, "Sent from login screen");
}

}  // namespace login
