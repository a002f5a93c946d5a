#include "bingo/settings/bingo_settings_controller.h"

#include "bingo/bingo_service.h"
#include "engine/doors/analytics.h"
#include "engine/system.h"
#include "login/screens/legal_texts.h"
#include "portal/lobby/hubs/popups_manager.h"
#include "portal/lobby/the_lobby_controller.h"
#include "shell/texts/mobile_localization.h"
#include "social/settings/choose_language.h"

namespace bingo {

using rules::bingo::UserPreferences;
using shell::MobileLocalization;
using shell::operator""_text;

void BingoSettingsController::Awake() {
  const auto& preferences = Get<BingoService>().Client.Account().User.preferences;
  m_hasSound = preferences.sounds;
  m_hasExtraBalls = preferences.showExtraBall;
  m_marksByHand = preferences.manualMarking;
  m_language = Get<MobileLocalization>().CurrentLanguageIndex();

  OnToggle("TGL_Sound", [this](bool isOn) { Change(&UserPreferences::sounds, isOn); });
  OnToggle("TGL_ExtraBalls", [this](bool isOn) { Change(&UserPreferences::showExtraBall, isOn); });
  OnToggle("TGL_ByHand", [this](bool isOn) { Change(&UserPreferences::manualMarking, isOn); });
  OnSelect("DRP_Language", [this](int index) {
    if (index < 0 || index >= MobileLocalization::LANGUAGES_AMOUNT) return;
    social::ChooseLanguage(MobileLocalization::Languages[size_t(index)]);
    Set(m_language, index);
  });
  const auto opens = [this](const char* path) {
    return [this, path] {
      Get<engine::System>().OpenUrl(engine::App::Current().Setting("website", "https://www.veltra.example") + path);
    };
  };
  On("BTN_Rules", opens("/multiplayer/bingo/rules/"));
  On("BTN_Account", opens("/account/profile/"));
  On("BTN_Terms", [] { login::OpenTermsOfUse(); });
  On("BTN_LogOut", [this] { AskToLogOut(); });
  On("BTN_Close", [this] { Unload(); });
}

void BingoSettingsController::Destroyed() {
  if (!engine::App::IsRunning()) return;
  auto& client = Get<BingoService>().Client;
  const auto& preferences = client.Account().User.preferences;
  const auto told = [](bool is) { return std::string(is ? "true" : "false"); };
  if (client.TellPreferences())
    Get<engine::EngineAnalytics>().CustomEvent("change-preferences",
                                               {{"infoRoom", told(preferences.infoRoom)},
                                                {"showExtraBall", told(preferences.showExtraBall)},
                                                {"sounds", told(preferences.sounds)},
                                                {"voices", told(preferences.voices)}});
}

void BingoSettingsController::Change(bool UserPreferences::*what, bool isOn) {
  auto preferences = Get<BingoService>().Client.Account().User.preferences;
  preferences.*what = isOn;
  Get<BingoService>().Client.Prefer(preferences);
}

void BingoSettingsController::AskToLogOut() {
  Unload();
  Get<portal::PopupsManager>().Show({.Title = "QUIT_POPUP_TITLE"_text,
                                     .Message = "QUIT_POPUP_DESC"_text,
                                     .MainButton = "LOGOUT_STAY"_text,
                                     .DenyButton = "LOGOUT"_text,
                                     .OnDeny =
                                         [] {
                                           engine::App::Current().Get<BingoService>().Exit();
                                           if (auto* lobby = portal::TheLobbyController::Instance())
                                             lobby->Logout(false);
                                         },
                                     .IsMainHarmless = true});
}

}  // namespace bingo
