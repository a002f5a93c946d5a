#include "bingo/settings/bingo_settings_controller.h"

#include <algorithm>
#include <array>

#include "bingo/bingo_service.h"
#include "core/configuration/settings.h"
#include "engine/doors/analytics.h"
#include "engine/system.h"
#include "login/screens/legal_texts.h"
#include "portal/lobby/the_lobby_controller.h"
#include "shell/texts/mobile_localization.h"
#include "social/settings/choose_language.h"

namespace bingo {

using rules::bingo::UserPreferences;
using shell::MobileLocalization;

constexpr std::array PrivateChatOptions = {"ACCEPT_ALL", "ACCEPT_FRIENDS", "ASK", "NEVER"};

void BingoSettingsController::Awake() {
  const auto& preferences = Get<BingoService>().Client.Account().User.preferences;
  m_hasSound = preferences.sounds;
  m_hasVoices = preferences.voices;
  m_hasRoomInfo = preferences.infoRoom;
  const auto wish = std::ranges::find(PrivateChatOptions, preferences.privateChat);
  m_privateChat = wish == PrivateChatOptions.end() ? -1 : int(wish - PrivateChatOptions.begin());
  m_hasExtraBalls = preferences.showExtraBall;
  m_marksByHand = preferences.manualMarking;
  m_language = Get<MobileLocalization>().CurrentLanguageIndex();

  // No voices without sound
  OnToggle("TGL_Sound", [this](bool isOn) {
    Change(&UserPreferences::sounds, isOn);
    if (!isOn) Change(&UserPreferences::voices, false);
    Set(m_hasSound, isOn);
    Set(m_hasVoices, m_hasVoices && isOn);
  });
  OnToggle("TGL_Voices", [this](bool isOn) {
    Change(&UserPreferences::voices, isOn);
    if (isOn) Change(&UserPreferences::sounds, true);
    Set(m_hasVoices, isOn);
    Set(m_hasSound, m_hasSound || isOn);
  });
  OnToggle("TGL_RoomInfo", [this](bool isOn) { Change(&UserPreferences::infoRoom, isOn); });
  OnSelect("DRP_PrivateChat", [this](int index) {
    if (size_t(index) >= PrivateChatOptions.size()) return;
    auto preferences = Get<BingoService>().Client.Account().User.preferences;
    preferences.privateChat = PrivateChatOptions[size_t(index)];
    Get<BingoService>().Client.Prefer(preferences);
    Set(m_privateChat, index);
  });
  OnToggle("TGL_ExtraBalls", [this](bool isOn) { Change(&UserPreferences::showExtraBall, isOn); });
  OnToggle("TGL_ByHand", [this](bool isOn) { Change(&UserPreferences::manualMarking, isOn); });
  OnSelect("DRP_Language", [this](int index) {
    if (index < 0 || index >= MobileLocalization::LANGUAGES_AMOUNT) return;
    social::ChooseLanguage(MobileLocalization::Languages[size_t(index)]);
    Set(m_language, index);
  });
  const auto opens = [this](const char* page) {
    return [this, page] {
      const auto site = engine::App::Current().Setting("website", core::OwnAddress("https://www.veltra.example"));
      Get<engine::System>().OpenUrl(site + '/' + MobileLocalization::Languages[size_t(m_language)] + page);
    };
  };
  On("BTN_Rules", opens("/multiplayer/bingo/rules/"));
  On("BTN_Account", opens("/account/profile/"));
  On("BTN_Terms", [] { login::OpenTermsOfUse(); });
  On("BTN_LogOut", [this] { AskToLogOut(); });
  On("BTN_Close", [this] { Unload(); });
}

void BingoSettingsController::Destroyed() {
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
  portal::TheLobbyController::AskToLogout();
}

}  // namespace bingo
