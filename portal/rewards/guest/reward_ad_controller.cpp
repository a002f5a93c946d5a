#include "portal/rewards/guest/reward_ad_controller.h"

#include "core/navigation.h"
#include "engine/ask.h"
#include "net/session_service.h"
#include "portal/rewards/guest/guest_conversion.h"
#include "profile/user_session_data.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace portal {

using profile::UserLinkPlatforms, profile::UserSessionData;
using telemetry::ActionTriggersTracker, telemetry::TriggerType;

namespace {

constexpr const char* REGISTER_OPTIN_OPEN = "register_optin_open";
constexpr const char* REGISTER_OPTIN_CLOSE = "register_optin_close";

}  // namespace

void RewardAdController::Awake() {
  Get<ActionTriggersTracker>().TrackTriggerWithAutoSource(REGISTER_OPTIN_OPEN, TriggerType::Automatic);
  const auto& session = Get<UserSessionData>();
  m_emailChips = session.UserPasswordConversionReward;
  m_facebookChips = session.FacebookConversionReward;
  m_googleChips = session.GoogleConversionReward;
  m_hasEmail = Get<net::SessionService>().IsGuest();
  m_hasFacebook = !session.UserLinks.contains(UserLinkPlatforms::Facebook);
  m_hasGoogle = !session.UserLinks.contains(UserLinkPlatforms::Google);

  for (const char* way : {"BTN_ClosePopup", "BTN_Background"}) On(way, [this] { Close(); });
  On("BTN_ConnectFacebook", [this] { Convert(UserSessionData::LOGINTYPE_FB); });
  On("BTN_ConnectGoogle", [this] { Convert(UserSessionData::LOGINTYPE_GO); });
  On("BTN_ConnectEmail", [this] {
    Close();
    Get<GuestConversion>().SignUp();
  });
}

void RewardAdController::Close() {
  Get<ActionTriggersTracker>().TrackTriggerWithAutoSource(REGISTER_OPTIN_CLOSE, TriggerType::User);
  Unload();
}

engine::Routine RewardAdController::Convert(std::string loginType) {
  if (std::exchange(m_isConverting, true)) co_return;
  const auto converted = co_await engine::Ask(&GuestConversion::Start, loginType);
  m_isConverting = false;
  if (converted && converted.Data == TypeConnect::ConvertGuest)
    Get<ActionTriggersTracker>().TrackTriggerWithAutoSource(GuestConversion::TrackEventName(loginType),
                                                            TriggerType::User);
}

}  // namespace portal
