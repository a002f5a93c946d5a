#include "core/storage/date_text.h"

#include <QtCore/QDateTime>

namespace core {

std::string DateText(engine::Loop::Wall moment) {
  const auto seconds = std::chrono::floor<std::chrono::seconds>(moment.time_since_epoch());
  return QDateTime::fromSecsSinceEpoch(seconds.count(), Qt::UTC).toString(Qt::ISODate).toStdString();
}

std::optional<engine::Loop::Wall> ReadDate(const std::string& text) {
  const auto given = QString::fromStdString(text).simplified();
  auto date = QDateTime::fromString(given, Qt::ISODate);
  // Where both readings fit, the day comes first: only English dates begin with the month, and they say AM or PM.
  for (const auto* format : {"M/d/yyyy h:mm:ss AP", "d/M/yyyy H:mm:ss", "d.M.yyyy H:mm:ss", "M/d/yyyy H:mm:ss"}) {
    if (date.isValid()) break;
    date = QDateTime::fromString(given, QString::fromLatin1(format));
  }
  if (!date.isValid()) return std::nullopt;
  if (date.timeSpec() == Qt::LocalTime) date.setTimeSpec(Qt::UTC);
  // The clock counts to the year 2262; texts go on to 9999.
  const std::chrono::milliseconds moment(date.toMSecsSinceEpoch());
  if (std::chrono::abs(moment) > std::chrono::floor<std::chrono::milliseconds>(engine::Loop::Wall::duration::max()))
    return std::nullopt;
  return engine::Loop::Wall(moment);
}

}  // namespace core
