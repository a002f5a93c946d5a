/*
 * Wraps one event in an envelope built from the services' present state. EnvelopeOf reads the
 * clock, the session and the device, and two helpers fill the app and device parts of the context.
 * Nothing is kept between calls, so each envelope is made afresh. The device part also reads
 * TrackingService, which has an advertising id only after its Init has asked for it.
 */
#include "telemetry/tracking/envelope.h"

#include <google/protobuf/util/time_util.h>

#include "engine/device.h"
#include "engine/doors/attribution.h"
#include "engine/loop.h"
#include "net/introduction.h"
#include "net/session_service.h"
#include "telemetry/tracking/analytics_service.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/tracking/tutorial_gate.h"

namespace telemetry {
namespace {

namespace events = quillongames::events::core;

void FillApplication(events::Application& to, const engine::DeviceFacts& facts) {
  to.set_id(facts.AppId);
  to.set_platform(events::PLATFORM_ANDROID);
  to.set_client_engine(events::CLIENT_ENGINE_CORVANE);
  to.set_version(facts.AppVersion);
}

void FillDevice(events::Device& to, engine::Device& device) {
  const auto& tracking = engine::App::Current().Get<TrackingService>();
  const auto& facts = device.Facts();
  to.set_id(device.Id());
  to.set_ad_id(tracking.AdId());
  to.set_language(facts.LanguageName);
  to.set_model(facts.Model);
  to.set_brand(facts.Name);
  to.set_os_name(facts.System);
  to.set_is_limited_ad_tracking(tracking.AdTrackingEnabled() ? "True" : "False");
  to.set_screen_width(facts.Pixels.width());
  to.set_screen_height(facts.Pixels.height());
  to.set_type(events::DEVICE_TYPE_MOBILE);
  to.set_ua_id(engine::App::Current().Get<engine::Attribution>().InstallId());
}

}  // namespace

events::ClientEnvelope EnvelopeOf(const google::protobuf::Any& event) {
  auto& app = engine::App::Current();
  auto& device = app.Get<engine::Device>();
  const auto& session = app.Get<net::SessionService>();
  // May be null, unlike the references above, so it is tested before use; without a gate the
  // variant is ORGANIC.
  const auto* tutorial = app.Find<ITutorialGate>();
  // The loop's clock, cut to whole milliseconds: 1614873909123 becomes 1614873909 seconds and
  // 123000000 nanoseconds in the timestamp.
  const auto now =
      std::chrono::duration_cast<std::chrono::milliseconds>(engine::Loop::Current().Utc().time_since_epoch());

  events::ClientEnvelope envelope;
  *envelope.mutable_client_timestamp() = google::protobuf::util::TimeUtil::MillisecondsToTimestamp(now.count());
  envelope.set_sid(session.SessionID());
  envelope.set_account(AnalyticsService::APP_ACCOUNT_FIELD);
  auto& context = *envelope.mutable_context();
  FillApplication(*context.mutable_app(), device.Facts());
  FillDevice(*context.mutable_device(), device);
  context.mutable_user()->set_external_id(session.UserId());
  context.mutable_location()->set_country(device.Facts().RegionCode3);
  context.mutable_location()->set_region(device.Facts().RegionName);
  context.mutable_network()->set_provider(device.ReachName());
  context.mutable_network()->set_ip(net::GetIpAddress());
  // Has an effect although the result is dropped: it makes the empty sub-message present, and
  // without it has_economy() would be false.
  context.mutable_economy();
  auto& experiment = *context.add_experiments();
  experiment.set_experiment_id("A-B_LOBBY_TUTORIALS");
  experiment.set_experiment_variant_id(tutorial && tutorial->HasToShowTutorial() ? "NON_ORGANIC" : "ORGANIC");
  *envelope.mutable_event() = event;
  return envelope;
}

}  // namespace telemetry
