#include "marketplace/saves.h"

#include "profile/on_profile_updated.h"
#include "profile/user_session_data.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace marketplace {

using Saved = wire::SaveUserStateResponse;

namespace {
constexpr double SecondsBetweenSaves = 5;
}

Saves::Saves() {
  Get<net::SessionService>().OnOtherPlayer.Add(this, [this] {
    m_settling.Stop();
    m_save = std::make_unique<Save>();
    m_isAsking = false;
  });
}

engine::Answer<Saved> Saves::Ask(int64_t price, const wire::SaveUserStateRequest& request) {
  return engine::Answer<Saved>([this, price, request](engine::Reply<Saved> reply) {
    m_isAsking = true;
    m_save->Ask(price, request, {this, [this, reply](const engine::Result<Saved>& outcome) {
                                   m_isAsking = false;
                                   if (outcome) TakePicture(outcome.Data);
                                   if (reply.IsGivenUp()) Get<portal::TrueBalance>().Check();
                                   reply(outcome);
                                 }});
  });
}

engine::Routine Saves::ClearUp(engine::Reply<bool> wasMade) {
  m_settling.Stop();
  co_await engine::When([this] { return !m_isAsking; });
  if (!IsInDoubt()) co_return wasMade.Succeed(false);
  const auto outcome = co_await Ask(0, {});
  IsInDoubt() ? wasMade.Fail(outcome) : wasMade.Succeed(bool(outcome));
}

void Saves::Leave() {
  if (IsInDoubt()) m_settling = Settle();
}

engine::Routine Saves::Settle() {
  while (IsInDoubt()) {
    co_await engine::RealSeconds(SecondsBetweenSaves);
    if (!m_isAsking && IsInDoubt()) co_await Ask(0, {});
  }
  Get<portal::TrueBalance>().Check();
}

// It may be empty: then nobody has drawn me anew.
void Saves::TakePicture(const Saved& saved) const {
  const std::string& url = saved.avatar().url();
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(
      url.empty() ? "bazaar.response.avatar_empty" : "bazaar.response.avatar_success",
      telemetry::TriggerType::Automatic);
  auto& user = Get<profile::UserSessionData>();
  if (!url.empty() && url != user.UserAvatar) {
    user.UserAvatar = url;
    Get<core::UiBus>().Send(profile::OnProfileUpdated());
  }
  Get<telemetry::TrackingService>().TrackEvent(
      telemetry::TrackingEvents::spend_virtual_currency,
      {{"total_value", std::to_string(Paid())}, {"game_id", portal::GameIds::Bazaar}});
}

}  // namespace marketplace
