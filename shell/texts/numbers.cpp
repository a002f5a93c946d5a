#include "shell/texts/numbers.h"

#include <QtCore/QLocale>

#include "shell/texts/mobile_localization.h"

namespace shell {

std::string Grouped(int64_t number, size_t language) {
  const QLocale locale(QString::fromLatin1(MobileLocalization::Languages[language]));
  const std::string separator = locale.groupSeparator().toStdString();
  std::string digits = std::to_string(number);
  for (size_t at = digits.size(); at > (number < 0 ? 4 : 3);) digits.insert(at -= 3, separator);
  return digits;
}

}  // namespace shell
