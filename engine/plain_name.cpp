#include "engine/plain_name.h"

namespace engine {

QString PlainName(const std::string& name) {
  // An accented letter falls apart into the letter and its accent.
  QString plain = QString::fromStdString(name).normalized(QString::NormalizationForm_D).toCaseFolded().trimmed();
  return plain.removeIf([](QChar one) { return one.isMark(); });
}

}  // namespace engine
