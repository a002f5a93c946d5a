/*
 * Passes events to the analytics SDK, but only in the state Started. Init asks the SDK to start,
 * and Started takes the answer, sets the device properties and reports the outcome on the UI bus.
 * The player is told separately: TellUser runs from Init, once the SDK has started and the session
 * has a token.
 */
#include "telemetry/tracking/tracking_client_analytics_sdk.h"

#include <QtCore/QDebug>

#include "core/event_bus.h"
#include "engine/device.h"
#include "engine/doors/analytics.h"
#include "engine/doors/crash_reports.h"
#include "net/session_service.h"

namespace telemetry {
namespace {

TextPairs PropertiesOf(engine::Device& device) {
  const auto& facts = device.Facts();
  return {{"device_type", facts.Kind},
          {"device_name", facts.Name},
          {"device_model", facts.Model},
          {"operating_system", facts.System},
          {"processor_type", facts.Processor},
          {"memory_size", std::to_string(facts.MemoryMegabytes)},
          {"battery_level", QString::number(facts.Battery).toStdString()},
          {"system_language", facts.LanguageName},
          {"app_version", facts.AppVersion},
          {"net_reachability", device.ReachName()},
          {"platform", facts.Platform}};
}

}  // namespace

TrackingClientAnalyticsSdk::TrackingClientAnalyticsSdk() : m_properties(PropertiesOf(Get<engine::Device>())) {
  auto& sdk = Get<engine::AppAnalytics>();
  // Released only if it started, since AtQuit also runs after a failed or unfinished start.
  engine::App::Current().AtQuit(this, [this, &sdk] {
    if (IsInitialized()) sdk.Release();
  });
}

void TrackingClientAnalyticsSdk::Init() {
  if (m_state == State::Stopped) {
    // Set before Start, so that an answer given within the call isn't overwritten. While Starting,
    // another Init doesn't start the SDK twice; after a failure the state is Stopped again and
    // Init may retry.
    m_state = State::Starting;
    Get<engine::AppAnalytics>().Start(
        {this, [this](const engine::Result<engine::Nothing>& result) { Started(result); }});
  }
  if (m_state == State::Started) TellUser();
}

void TrackingClientAnalyticsSdk::Started(const engine::Result<engine::Nothing>& result) {
  m_state = result ? State::Started : State::Stopped;
  if (result)
    for (const auto& [name, value] : m_properties) Get<engine::AppAnalytics>().SetUserProperty(name, value);
  else
    qWarning("[TrackingClientAnalyticsSdk] Could not resolve all dependencies: %s", result.Error.c_str());
  // Sent last, so that listeners find the state and the properties already set.
  Get<core::UiBus>().Send(OnAnalyticsSdkInitialized{result.Ok});
}

void TrackingClientAnalyticsSdk::TellUser() {
  const auto& session = Get<net::SessionService>();
  // Without a token nothing is marked, so a later Init can still tell the user.
  if (m_knowsUser || session.Token().empty()) return;
  m_knowsUser = true;
  Get<engine::AppAnalytics>().SetUser(session.UserId());
  Get<engine::CrashReports>().SetUser(session.UserId(), {}, {});
  Get<engine::AppAnalytics>().SetUserProperty("user_name", session.Username());
}

void TrackingClientAnalyticsSdk::TrackEvent(const std::string& name, const TextPairs& parameters) {
  if (IsInitialized()) Get<engine::AppAnalytics>().LogEvent(name, parameters);
}

void TrackingClientAnalyticsSdk::TrackInstall() {
  if (IsInitialized()) Get<engine::AppAnalytics>().LogLogin();
}

void TrackingClientAnalyticsSdk::TrackCurrentScreen(const std::string& screenName, const std::string& screenClass) {
  // The screen's name is the parameter's key and its class the value.
  TrackEvent("openScreen", {{screenName, screenClass}});
}

}  // namespace telemetry
