#include "social/rating/rate_app_controller.h"

#include "core/configuration/ferronide_core.h"
#include "core/event_bus.h"
#include "engine/system.h"
#include "portal/events.h"
#include "shell/scene_management.h"
#include "social/rating/rate_app.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace social {
namespace {

struct AnalyticsMetaInfo {
  std::string number_stars;
  FIELDS(number_stars)
};

void TrackRating(const char* trigger, const char* action, const std::string& meta = {}) {
  engine::App::Current().Get<telemetry::ActionTriggersTracker>().TrackTrigger(
      std::string("feature.rate_app.") + action, trigger, telemetry::TriggerType::User, meta);
}

RateApp& Rating() { return static_cast<RateApp&>(engine::App::Current().Get<portal::IRateApp>()); }

}  // namespace

void RateAppController::Awake() {
  m_ratedUp = Rating().TakeRatedUp();
  OnSelect("BTN_Star", [this](int star) {
    if (!m_isThanking) Set(m_rating, star + 1);
  });
  On("BTN_rate", [this] { Rate(); });
  On("BTN_not_now", [this] {
    if (m_isThanking || IsClosing()) return;
    Rating().Postpone();
    TrackRating("BTN_not_now", "close", core::ToJson(AnalyticsMetaInfo()));
    Get<core::UiBus>().Send(portal::OnRateAppFinished{});
    Close();
  });
  On("BTN_Close", [this] { Close(); });
}

void RateAppController::Rate() {
  if (m_rating < 1 || m_isThanking || IsClosing()) return;
  if (m_rating >= RateApp::MIN_RATE) {
    Get<engine::System>().OpenUrl(Get<core::FerronideCore>().GetConfiguration().androidStoreUrl);
    Get<core::UiBus>().Send(portal::OnRateAppFinished{});
  }
  Rating().Rated();
  TrackRating("BTN_rate", "close", core::ToJson(AnalyticsMetaInfo{std::to_string(m_rating)}));
  TrackRating("", "completed");
  Set(m_isThanking, true);
}

// Whoever has asked goes on when the popup has gone, whatever the player said.
void RateAppController::Close() {
  if (IsClosing()) return;
  OnModuleClosed(&Get<shell::SceneManagement>(), [ratedUp = m_ratedUp]() mutable { ratedUp(); });
  Unload();
}

void OpinionController::Awake() {
  for (const char* way : {"BTN_Send", "BTN_ClosePopup", "BTN_Background"})
    On(way, [this] {
      if (IsClosing()) return;
      Get<core::UiBus>().Send(portal::OnRateAppFinished{});
      Unload();
    });
}

}  // namespace social
