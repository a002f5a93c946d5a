#include "social/settings/choose_language.h"

#include "content/language_provider_service.h"
#include "core/storage/player_pref_service.h"
#include "core/storage/player_pref_utils.h"
#include "net/session_service.h"
#include "shell/texts/mobile_localization.h"

namespace social {

void ChooseLanguage(const std::string& language) {
  auto& app = engine::App::Current();
  auto& preferences = app.Get<core::PlayerPrefService>();
  preferences.SetString(core::PlayerPrefUtils::LanguageKey, language);
  preferences.Save();
  app.Get<shell::MobileLocalization>().SetLanguage(language);
  quillongames::api::profile::SetMainLanguageRequest request;
  request.set_user_id(app.Get<net::SessionService>().UserId());
  request.set_lang_id(language);
  app.Get<content::LanguageProviderService>().ChangeLanguage(request);
}

}  // namespace social
