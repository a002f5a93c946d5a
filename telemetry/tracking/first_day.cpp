/*
 * Sends the event only if the stored first session falls on today's date and the marker is not yet
 * set.
 */
#include "telemetry/tracking/first_day.h"

#include <QtCore/QDateTime>

#include "core/storage/date_text.h"
#include "core/storage/player_pref_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace telemetry {

void TrackOnFirstDay(TrackingEvents event, const std::string& marker) {
  auto& preferences = engine::App::Current().Get<core::PlayerPrefService>();
  const auto first = core::ReadDate(preferences.GetString(core::PlayerPrefUtils::DateFirstSessionKey));
  // Dates are in local time, so 23:50 and 00:10 count as different days though 20 minutes apart.
  const auto dayOf = [](engine::Loop::Wall moment) {
    const auto seconds = std::chrono::duration_cast<std::chrono::seconds>(moment.time_since_epoch()).count();
    return QDateTime::fromSecsSinceEpoch(seconds).date();
  };
  if (!first || dayOf(*first) != dayOf(engine::Loop::Current().Utc()) || preferences.HasKey(marker)) return;
  engine::App::Current().Get<TrackingService>().TrackEvent(event);
  // Only the key's presence is tested, so the value doesn't matter.
  preferences.SetString(marker, marker);
}

}  // namespace telemetry
