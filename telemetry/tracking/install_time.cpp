/*
 * Stores the local time with its UTC offset once; later starts find the key and leave the first
 * value alone.
 */
#include "telemetry/tracking/install_time.h"

#include <QtCore/QDateTime>
#include <cstdlib>

#include "core/storage/player_pref_service.h"
#include "engine/loop.h"

namespace telemetry {
namespace {

// For example "2021-03-04T17:05:09.123+01:00", in every language.
std::string LocalNow() {
  const auto now = std::chrono::time_point_cast<std::chrono::milliseconds>(engine::Loop::Current().Utc());
  const auto local = QDateTime::fromMSecsSinceEpoch(now.time_since_epoch().count());
  // In minutes. The sign comes from the whole offset, since -30 / 60 is 0 and would lose it: -210
  // gives "-03:30".
  const int offset = local.offsetFromUtc() / 60;
  return (local.toString(QStringLiteral("yyyy-MM-dd'T'HH:mm:ss.zzz")) +
          QString::asprintf("%c%02d:%02d", offset < 0 ? '-' : '+', std::abs(offset) / 60, std::abs(offset) % 60))
      .toStdString();
}

}  // namespace

void KeepInstallTime() {
  constexpr const char* key = core::PlayerPrefUtils::InstallTimeKey;
  auto& preferences = engine::App::Current().Get<core::PlayerPrefService>();
  if (preferences.HasKey(key)) return;
  const std::string now = LocalNow();
  qInfo("Install time: %s", now.c_str());
  preferences.SetString(key, now);
}

}  // namespace telemetry
