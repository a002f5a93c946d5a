#include "shell/texts/dates.h"

#include <QtCore/QDateTime>
#include <QtCore/QLocale>
#include <cstdio>

#include "shell/texts/mobile_localization.h"

namespace shell {

std::string FormatDate(engine::Loop::Wall moment, const std::string& format) {
  using std::chrono::milliseconds;
  const auto sinceEpoch = std::chrono::duration_cast<milliseconds>(moment.time_since_epoch()).count();
  const QDateTime date = QDateTime::fromMSecsSinceEpoch(sinceEpoch);
  const auto& texts = engine::App::Current().Get<MobileLocalization>();
  const QLocale locale = texts.Locale();
  const auto written = [&] {
    if (format == "d") return locale.toString(date.date(), QLocale::ShortFormat);
    if (format == "D") return locale.toString(date.date(), QLocale::LongFormat);
    if (format == "t") return locale.toString(date.time(), QLocale::ShortFormat);
    QString pattern = QString::fromStdString(format);
    if (locale.language() == QLocale::German) pattern.replace(u'/', u'.');
    return locale.toString(date, pattern);
  };
  return written().toStdString();
}

std::string TimeUntil(engine::Loop::Wall moment) {
  const auto left = std::chrono::duration_cast<std::chrono::seconds>(moment - engine::Loop::Current().Utc()).count();
  const long seconds = std::max<long>(left, 0);
  char text[40];
  std::snprintf(text, sizeof text, "%02ld:%02ld:%02ld", seconds / 3600, seconds / 60 % 60, seconds % 60);
  return text;
}

}  // namespace shell
