/*
 * Spreads what the app reports over the tracking clients. The constructor reads the packed
 * configuration and Init fills the client list; until then the loops find no client. Named events
 * are filtered by the configuration, while triggers, installs and screens are offered to each
 * client, whose base class ignores what it doesn't override.
 */
#include "telemetry/tracking/tracking_service.h"

#include <QtCore/QDebug>

#include "engine/packed.h"
#include "telemetry/tracking/analytics_service.h"
#include "telemetry/tracking/tracking_client_analytics_sdk.h"
#include "telemetry/tracking/tracking_client_attribution.h"
#include "telemetry/tracking/tracking_client_engine_analytics.h"
#include "telemetry/tracking/tracking_client_f7n.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace telemetry {

TrackingService::TrackingService() {
  if (const auto packed = engine::Packed::Read("TrackingConfig.json"))
    m_config = TrackingConfigAsset::Read(packed.Data);
}

void TrackingService::Init() {
  // Comes before the clients, as EnvelopeOf reads the advertising id from here.
  m_advertising = net::DescribeAdvertising();  // asks the device, which takes its time
  InitTrackingClients();
  Get<ActionTriggersTracker>();  // hears of the first tap
  m_isInit = true;
}

void TrackingService::InitTrackingClients() {
  // A second call changes nothing, so no client is started twice from here.
  if (!m_trackingClients.empty()) return;
  m_trackingClients = {{TrackingType::AnalyticsSdk, &Get<TrackingClientAnalyticsSdk>()},
                       {TrackingType::EngineAnalytics, &Get<TrackingClientEngineAnalytics>()},
                       {TrackingType::Attribution, &Get<TrackingClientAttribution>()},
                       {TrackingType::f7n_Kibana, &Get<TrackingClientF7N>()}};
  for (const auto& [type, client] : m_trackingClients) client->Init();
}

void TrackingService::TrackEvent(TrackingEvents event, const TextPairs& parameters) {
  if (!m_config) return;
  const auto clients = m_config->ClientsOf(event);
  // An event that isn't listed gets this warning; one listed with Nothing (0) passes on and
  // reaches no client.
  if (!clients) {
    qWarning("Event not configured in the config file");
    return;
  }
  TextPairs filled = parameters;
  for (auto& [key, value] : filled)
    if (value.empty()) value = "EMPTY EVENT DATA FOR " + key;
  // Enumerators can't contain dots, so a double underscore stands for one: feature__friends
  // becomes "feature.friends".
  const auto name =
      QString::fromStdString(NameOf(event)).replace(QLatin1String("__"), QLatin1String(".")).toStdString();
  // With flags 5, 5 & 1 and 5 & 4 match but 5 & 2 is 0. Everything is -1, which has all bits set
  // and matches each client.
  for (const auto& [type, client] : m_trackingClients)
    if ((*clients & type) == type) client->TrackEvent(name, filled);
}

void TrackingService::TrackEvent(const google::protobuf::Message& message) {
  // Messages skip the configuration and the clients; the list serves only as the sign that Init
  // has run.
  if (!m_trackingClients.empty()) Get<AnalyticsService>().Track(message);
}

void TrackingService::TrackTrigger(const std::string& actionName, const std::string& source, TriggerType type,
                                   const std::string& meta) {
  if (actionName.empty()) return;
  for (const auto& [_, client] : m_trackingClients) client->TrackTrigger(actionName, source, type, meta);
}

void TrackingService::TrackInstall() {
  for (const auto& [_, client] : m_trackingClients) client->TrackInstall();
}

void TrackingService::TrackCurrentScreen(const std::string& screenName, const std::string& screenClass) {
  for (const auto& [_, client] : m_trackingClients) client->TrackCurrentScreen(screenName, screenClass);
}

}  // namespace telemetry
