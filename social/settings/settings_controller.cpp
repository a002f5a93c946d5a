#include "social/settings/settings_controller.h"

#include "core/configuration/build_information.h"
#include "core/configuration/settings.h"
#include "core/log_uploader.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "engine/scenes.h"
#include "engine/system.h"
#include "login/contact_support.h"
#include "login/linking/account_linking.h"
#include "login/remembered_account.h"
#include "login/screens/legal_texts.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "portal/hud/neighbours.h"
#include "portal/hud/not_open_yet.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/rewards/guest/guest_conversion.h"
#include "portal/rewards/reward_controller.h"
#include "profile/user_session_data.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "shell/sound/sound_service.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/player_name.h"
#include "social/people/names.h"
#include "social/profile/marketplace.h"
#include "social/settings/choose_language.h"
#include "tables/lobby/shared_data.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace social {

using core::SceneUtils;
using portal::TheLobbyController;
using profile::UserSessionData;
using shell::MobileLocalization;
using shell::operator""_text;

namespace {

// Asks what went wrong and sends it. A report that didn't arrive stands in the question again.
void ReportProblem(const std::string& written) {
  auto& session = engine::App::Current().Get<net::SessionService>();  // outlives the screen
  const auto send = [&session](const std::string& report) {
    const auto told = [report](const engine::Result<engine::Nothing>& sent) {
      shell::Toast(sent, "LOG_UPLOAD_OK"_text, "LOG_UPLOAD_ERROR"_text);
      if (!sent) ReportProblem(report);
    };
    auto* log = engine::App::Current().Find<core::ILogUploader>();
    log ? log->SendLog(report, {&session, told}) : told({});
  };
  shell::Ask({.title = "LOG_TITTLE_POPUP"_text,
              .hint = "LOG_MSG_POPUP"_text,
              .text = written,
              .success = "LOG_BUTTON_POPUP"_text,
              .TextAction = {&session, send},
              .CloseAction = {&session, [] {}},
              .BackgroundCloseAction = {&session, [] {}}});
}

void ShowProfile() {
  auto& app = engine::App::Current();
  const auto& session = app.Get<net::SessionService>();
  auto* profiles = app.Find<portal::IProfileDirector>();
  profiles ? profiles->ShowUser(session.UserId(), session.Username()) : portal::TellNotOpenYet();
}

}  // namespace

void SettingsController::Awake() {
  m_version = QString::fromStdString(core::GetAppVersion());
  for (const char* button : {"BTN_Close", "BTN_ClosePopup"}) On(button, [this] { Unload(); });
  OnToggle("TGL_Sound", [this](bool isOn) { SetSound(isOn); });
  On("BTN_Languages", [this] { Set(m_isChoosingLanguage, true); });
  for (const std::string language : MobileLocalization::Languages)
    On("BTN_Language_" + language, [this, language] { ChangeLanguage(language); });
  ListenToAccount();
  ListenToHelp();
  Get<engine::Scenes>().OnGesture(this, [this](engine::Control& control, const engine::Gesture& gesture) {
    if (gesture.What == engine::Gesture::Kind::Press && engine::Scene::Of(&control) == InScene())
      Get<shell::SoundService>().Play(shell::ClipType::BUTTON_CLICK);
  });
}

void SettingsController::ListenToAccount() {
  const auto leadsTo = [this](const char* button, void (*where)()) {
    On(button, [this, where] {
      Unload();
      where();
    });
  };
  leadsTo("BTN_Avatar", OpenMarketplace);
  leadsTo("BTN_Profile", ShowProfile);
  leadsTo("BTN_GuestToUser", [] { engine::App::Current().Get<portal::GuestConversion>().SignUp(); });
  On("BTN_Logout", [] { TheLobbyController::AskToLogout(); });
  On("BTN_LinkFB", [this] { Connect(UserSessionData::LOGINTYPE_FB, m_hasFacebook); });
  On("BTN_LinkGO", [this] { Connect(UserSessionData::LOGINTYPE_GO, m_hasGoogle); });
}

void SettingsController::ListenToHelp() {
  const auto opens = [this](const char* button, void (*open)()) {
    On(button, [this, open] {
      Unload();
      open();
    });
  };
  opens("BTN_TermsOfUse", login::OpenTermsOfUse);
  opens("BTN_Policy", login::OpenPrivacyPolicy);
  On("BTN_Account", [this] {
    Unload();
    Get<engine::System>().OpenUrl(core::OwnAddress(MobileLocalization::Get("URL_ACCOUNT")));
  });
  On("BTN_Support", [this] {
    Unload();
    login::ContactSupport(shell::ContactCS::ContactSupportOrigin::HomeLobby, {});
  });
  On("BTN_Help", [this] {
    Unload();
    ReportProblem({});
  });
}

void SettingsController::Start() {
  SetData();
  // Tables want to know who plays without sound.
  const auto* lobby = TheLobbyController::Instance();
  if (const auto& table = Get<tables::SharedData>(); lobby && lobby->CurrentGame() && table.Game())
    Get<telemetry::ActionTriggersTracker>().TrackTriggerWithManualSource(
        "game." + table.GameID() + (m_hasSound ? ".unmute" : ".mute"), "TGL_Sound", telemetry::TriggerType::User);
}

void SettingsController::SetData() {
  const auto& links = Get<login::AccountLinking>();
  const auto& session = Get<net::SessionService>();
  Set(m_username, shell::PlayerName(session.UserId(), session.Username()));
  Set(m_hasSound, Get<shell::SoundService>().Enabled());
  Set(m_isGuest, session.IsGuest());
  Set(m_hasFacebook, !links.IsLinkAvailable(UserSessionData::LOGINTYPE_FB));
  Set(m_hasGoogle, !links.IsLinkAvailable(UserSessionData::LOGINTYPE_GO));
}

void SettingsController::SetSound(bool isOn) {
  Set(m_hasSound, isOn);
  Get<shell::SoundService>().SetEnabled(isOn);
  Get<shell::SoundService>().Play(shell::ClipType::BUTTON_CLICK);
}

void SettingsController::ChangeLanguage(const std::string& language) {
  ChooseLanguage(language);
  SetData();  // a guest's name is a word
  Set(m_isChoosingLanguage, false);
}

void SettingsController::Connect(const char* company, bool isLinked) {
  if (m_isConnecting) return;
  if (isLinked) return AskToUnlink(company);
  m_isConnecting = true;
  m_isGuest ? Convert(company) : Link(company);
}

void SettingsController::AskToUnlink(const std::string& company) {
  // The next start would sign in with it again, and find a new account.
  if (Get<login::RememberedAccount>().Read().Type == company) return TellHowToUnlink(company);
  shell::Ask({.title = MobileLocalization::Get("UNLINK_TITLE"_text, company),
              .description = MobileLocalization::Get("UNLINK_TEXT"_text, company),
              .decline = "CANCEL",
              .success = "UNLINK"_text,
              .prefersDecline = true,
              .SuccessAction = {this, [this, company] { Unlink(company); }}});
}

void SettingsController::TellHowToUnlink(const std::string& company) {
  const bool isFacebook = company == UserSessionData::LOGINTYPE_FB;
  const std::string other = isFacebook ? UserSessionData::LOGINTYPE_GO : UserSessionData::LOGINTYPE_FB;
  std::vector<std::string> steps;
  if (!(isFacebook ? m_hasGoogle : m_hasFacebook))
    steps.push_back(MobileLocalization::Get("UNLINK_CONNECT"_text, other));
  steps.push_back(MobileLocalization::Get("LOGOUT"));
  steps.push_back(MobileLocalization::Get("UNLINK_SIGN_IN"_text, other));
  steps.push_back(MobileLocalization::Get("UNLINK_HERE"_text, company));
  std::string text = MobileLocalization::Get("UNLINK_HOW"_text, company);
  for (size_t i = 0; i < steps.size(); ++i) text += "\n" + std::to_string(i + 1) + ". " + steps[i];
  shell::Ask(
      {.title = MobileLocalization::Get("UNLINK_TITLE"_text, company), .description = text, .success = "ACCEPT"});
}

engine::Routine SettingsController::Unlink(std::string company) {
  if (std::exchange(m_isConnecting, true)) co_return;
  co_await engine::Ask(&login::AccountLinking::UnLinkThirdParty, company);
  m_isConnecting = false;
  SetData();
}

engine::Routine SettingsController::Link(std::string company) {
  const auto linked = co_await engine::Ask(&login::AccountLinking::LinkThirdParty, company);
  m_isConnecting = false;
  SetData();
  const int64_t reward = Get<UserSessionData>().GetConversionReward(Get<login::RememberedAccount>().Read().Type);
  if (!linked || reward <= 0) co_return;
  using portal::RewardController;
  auto& balance = Get<portal::TrueBalance>();
  const bool byFacebook = company == UserSessionData::LOGINTYPE_FB;
  Get<core::INavigationService>().Open<RewardController>(
      SceneUtils::RewardScene,
      {.TitleFirstWordKey = RewardController::REWARD_CONNECT_SUCCESS_FIRST,
       .TitleSecondWordKey = RewardController::REWARD_CONNECT_SUCCESS_SECOND,
       .Description = byFacebook ? RewardController::CONNECT_FB_SUCCESS : RewardController::CONNECT_GO_SUCCESS,
       .RewardAmount = reward,
       .CollectAction = {&balance, [&balance] { balance.CheckAnywhere(); }},  // it may be paid only the first time
       .RewardOrigin = portal::RewardOrigin::ConnectAccount});
}

engine::Routine SettingsController::Convert(std::string company) {
  co_await engine::Ask(&portal::GuestConversion::Start, company);
  m_isConnecting = false;
}

}  // namespace social
