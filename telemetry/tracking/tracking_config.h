#pragma once
#include <QtCore/QObject>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "telemetry/tracking/tracking_events.h"

namespace telemetry {

// Says which clients hear of a named event. It is packed with the app as TrackingConfig.json: a list of events,
// each with the names of its clients, for example "AnalyticsSdk|Attribution".
class TrackingConfigAsset {
  Q_GADGET

 public:
  enum TrackingType {
    Nothing = 0,
    AnalyticsSdk = 1,
    EngineAnalytics = 2,
    Attribution = 4,
    f7n_Kibana = 8,  // the portal's own backend
    Everything = -1
  };
  Q_ENUM(TrackingType)

  // None if the text is no such list. An entry with an unknown name is left out with a warning.
  static std::optional<TrackingConfigAsset> Read(std::string_view json);

  // The clients of an event, as flags; of several entries the first counts.
  std::optional<int> ClientsOf(TrackingEvents event) const;

 private:
  std::vector<std::pair<TrackingEvents, int>> m_entries;
};
using TrackingType = TrackingConfigAsset::TrackingType;

}  // namespace telemetry
