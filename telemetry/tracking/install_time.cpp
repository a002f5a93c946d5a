#include "telemetry/tracking/install_time.h"

#include <QtCore/QDateTime>
#include <cstdlib>

#include "engine/app.h"
#include "engine/loop.h"
#include "engine/preferences.h"

namespace telemetry {
namespace {

constexpr const char* Key = "INSTALL_TIME";

// For example "2021-03-04T17:05:09.123+01:00", in every language.
std::string LocalNow() {
  const auto now = std::chrono::time_point_cast<std::chrono::milliseconds>(engine::Loop::Current().Utc());
  const auto local = QDateTime::fromMSecsSinceEpoch(now.time_since_epoch().count());
  const int offset = local.offsetFromUtc() / 60;
  return (local.toString(QStringLiteral("yyyy-MM-dd'T'HH:mm:ss.zzz")) +
          QString::asprintf("%c%02d:%02d", offset < 0 ? '-' : '+', std::abs(offset) / 60, std::abs(offset) % 60))
      .toStdString();
}

}  // namespace

void KeepInstallTime() {
  auto& preferences = engine::App::Current().Get<engine::Preferences>();
  if (preferences.Has(Key)) return;
  const std::string now = LocalNow();
  qInfo("Install time: %s", now.c_str());
  preferences.SetString(Key, now);
}

}  // namespace telemetry
