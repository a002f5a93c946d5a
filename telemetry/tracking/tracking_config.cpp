/*
 * Reads the JSON list into pairs of event and client flags, and looks events up in it. The fields
 * of the two structs bear the names of the JSON's keys.
 */
#include "telemetry/tracking/tracking_config.h"

#include <QtCore/QDebug>
#include <QtCore/QMetaEnum>
#include <algorithm>

#include "core/described.h"

namespace telemetry {
namespace {

struct TrackingInfoKeyValue {
  std::string trackingEvent, trackingType;
  FIELDS(trackingEvent, trackingType)
};
struct Asset {
  std::vector<TrackingInfoKeyValue> trackingConfigs;
  FIELDS(trackingConfigs)
};

// Names joined by "|" as flags.
std::optional<int> FlagsOf(const std::string& names) {
  int flags = 0;
  // "AnalyticsSdk|Attribution" gives 1 | 4 = 5. One unknown part voids the whole text, and so does
  // an empty text, which splits into one empty name.
  for (const auto& name : QString::fromStdString(names).split(u'|')) {
    bool isKnown = false;
    flags |= QMetaEnum::fromType<TrackingType>().keyToValue(name.toUtf8(), &isKnown);
    if (!isKnown) return std::nullopt;
  }
  return flags;
}

}  // namespace

std::optional<TrackingConfigAsset> TrackingConfigAsset::Read(std::string_view json) {
  Asset asset;
  if (!core::FromJson(json, asset)) return std::nullopt;
  TrackingConfigAsset config;
  for (const auto& entry : asset.trackingConfigs) {
    // The flag is needed because keyToValue returns -1 for an unknown name, and -1 is also the
    // value of the event none.
    bool isEvent = false;
    const int event = QMetaEnum::fromType<TrackingEvents>().keyToValue(entry.trackingEvent.c_str(), &isEvent);
    const auto clients = FlagsOf(entry.trackingType);
    if (isEvent && clients)
      config.m_entries.emplace_back(TrackingEvents(event), *clients);
    else
      qWarning("[TrackingConfigAsset] unknown name: %s, %s", entry.trackingEvent.c_str(), entry.trackingType.c_str());
  }
  return config;
}

std::optional<int> TrackingConfigAsset::ClientsOf(TrackingEvents event) const {
  // Searches in the order of the list, which makes the first entry win.
  const auto found =
      std::find_if(m_entries.begin(), m_entries.end(), [event](const auto& entry) { return entry.first == event; });
  return found == m_entries.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace telemetry
