#include "social/rating/rate_app_controller.h"

#include "core/configuration/ferronide_core.h"
#include "core/event_bus.h"
#include "engine/system.h"
#include "portal/events.h"
#include "shell/notices/toast.h"
#include "shell/scene_management.h"
#include "social/rating/rate_app.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace social {

using shell::operator""_text;

namespace {

struct AnalyticsMetaInfo {
  std::string number_stars;
  FIELDS(number_stars)
};

struct Opinion {
  std::string opinion;
  FIELDS(opinion)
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
  OnText("FLD_Opinion", [this](const std::string& words) {
    m_words = QString::fromStdString(words).trimmed().toStdString();
    Set(m_hasWords, !m_words.empty());
  });
  On("BTN_Send", [this] {
    if (!m_hasWords || IsClosing()) return;
    TrackRating("BTN_Send", "opinion", core::ToJson(Opinion{m_words}));
    shell::Toast("RATE_THANKS"_text, true);
    Close();
  });
  for (const char* way : {"BTN_Close", "BTN_Background"}) On(way, [this] { Close(); });
}

void OpinionController::Close() {
  if (IsClosing()) return;
  Get<core::UiBus>().Send(portal::OnRateAppFinished{});
  Unload();
}

}  // namespace social
