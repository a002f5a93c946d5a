#pragma once
#include <QtCore/QDateTime>
#include <string>

#include "engine/loop.h"

namespace diagnostics {

// A moment by the player's clock, for example as "yyyyMMddHHmmss".
inline std::string LocalTime(const QString& format, engine::Loop::Wall moment = engine::Loop::Current().Utc()) {
  const auto since = std::chrono::duration_cast<std::chrono::milliseconds>(moment.time_since_epoch());
  return QDateTime::fromMSecsSinceEpoch(since.count()).toString(format).toStdString();
}

// As file names tell it.
inline std::string LocalStamp() { return LocalTime(QStringLiteral("yyyyMMddHHmmss")); }

}  // namespace diagnostics
