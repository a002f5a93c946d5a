#include "login/screens/choose_gender.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "engine/scenes.h"
#include "login/patience.h"
#include "net/session_service.h"
#include "profile/on_profile_updated.h"
#include "profile/user_session_data.h"
#include "shell/popup/question.h"
#include "shell/screen_events.h"
#include "shell/texts/text_table.h"
#include "telemetry/tracking/tracking_service.h"

namespace login {

using profile::UserGender;
using quillongames::api::profile::UpdateProfileResponse;
using shell::operator""_text;
using telemetry::TrackingEvents, telemetry::TriggerType;

namespace {

constexpr const char* View = "enter.register.choose_gender";
constexpr int Boy = 0, Girl = 1, Nobody = -1;
constexpr double SecondsToClose = 1;

}  // namespace

void MobileChooseGenderController::Init() {
  m_form = engine::Scenes::FindIn<AccountForm>(InScene());
  TrackScreenView(View, true, TriggerType::User);
  OnToggle("TGL_Male", [this](bool isOn) { Choose(Boy, isOn); });
  OnToggle("TGL_Female", [this](bool isOn) { Choose(Girl, isOn); });
  OnToggle("TGL_Terms", [this](bool isOn) { m_hasTerms = isOn; });
  On("BTN_Continue", [this] { SaveGender(); });
}

void MobileChooseGenderController::Destroyed() { TrackScreenView(View, false, TriggerType::User); }

void MobileChooseGenderController::ShowLegals(bool show) {
  Set(m_isInSignIn, true);
  Set(m_showLegals, show);
}

void MobileChooseGenderController::Choose(int gender, bool isOn) {
  if (isOn)
    Set(m_gender, gender);
  else if (m_gender == gender)
    Set(m_gender, Nobody);
}

void MobileChooseGenderController::SaveGender() {
  if (m_isSaving) return;
  if (m_showLegals && !m_hasTerms) return m_form->ShowError(AccountForm::Whole, "ERROR_CODE_TERMS_NOT_ACCEPTED"_text);
  if (m_gender == Nobody) {
    // Who has just come may leave it open.
    if (m_showLegals) return OnGenderSetUpCompleted(true, {});
    return m_form->ShowError(AccountForm::Whole, "CHOOSE_GENDER_INFO"_text);
  }
  Set(m_isSaving, true);
  OnGenderSetUpStarted();
  Get<net::SessionService>().UpdateProfile(net::ProfileDataType::Gender, m_gender == Boy ? "m" : "h",
                                           Get<Patience>().Limit(engine::Reply<UpdateProfileResponse>(
                                               this, [this](const engine::Result<UpdateProfileResponse>& answer) {
                                                 OnGenderSaved(answer.Ok, answer.Error);
                                               })));
}

void MobileChooseGenderController::OnGenderSaved(bool isSaved, const std::string& error) {
  Set(m_isSaving, false);
  m_form->ResetErrors();
  const auto& session = Get<net::SessionService>();
  telemetry::TextPairs told = {{"username", session.Username()}, {"uuid", session.UserId()}};
  auto& tracking = Get<telemetry::TrackingService>();
  if (isSaved) {
    const bool isBoy = m_gender == Boy;
    qInfo("MobileChooseGenderController: gender saved with success. Gender -> %s", isBoy ? "male" : "female");
    told.emplace_back("gender", isBoy ? "male" : "female");
    if (!m_showLegals) tracking.TrackEvent(TrackingEvents::corvane_gender_saved, told);
    auto& user = Get<profile::UserSessionData>();
    user.Gender = isBoy ? UserGender::Male : UserGender::Female;
    if (!user.AssetsUrl.empty())
      user.UserAvatar =
          user.AssetsUrl + "/bazaar/avatar/default/render/avatar.png?gender=" + (isBoy ? "boy" : "girl") + "&size=sd";
    Get<core::UiBus>().Send(profile::OnProfileUpdated());
  } else {
    qWarning("MobileChooseGenderController: error when saving gender (%s).", error.c_str());
    if (!m_showLegals) tracking.TrackEvent(TrackingEvents::corvane_choose_gender_error, told);
    m_form->ShowError(AccountForm::Whole, "ERROR_OTHER"_text);
  }
  OnGenderSetUpCompleted(isSaved, error);
}

void ChooseGenderDirector::Start() {
  m_controller = engine::Scenes::FindIn<MobileChooseGenderController>(InScene());
  if (m_controller->IsInSignIn()) return;
  m_calm.emplace();
  m_controller->OnClose.Add(this, [this](bool) { Close(false); });
  m_controller->OnGenderSetUpCompleted.Add(this,
                                           [this](bool pResult, const std::string&) { OnGenderFinished(pResult); });
  m_controller->Show(true, false, false);
}

void ChooseGenderDirector::OnGenderFinished(bool pResult) {
  Close(pResult);
  if (!pResult) shell::Ask({.title = "INFO", .description = "ERROR_OTHER", .success = "ACCEPT"});
}

engine::Routine ChooseGenderDirector::Close(bool hasResult) {
  if (std::exchange(m_isClosing, true)) co_return;
  Get<core::UiBus>().Send(shell::OnGenderPopUpClosed());
  m_controller->Show(false, false, false);
  co_await engine::RealSeconds(SecondsToClose);
  if (hasResult) OnGenderFinishedCallback();
  Get<core::INavigationService>().UnloadScene(core::SceneUtils::ChooseGenderScene);
}

}  // namespace login
