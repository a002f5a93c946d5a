#include "core/startup/startup_element.h"

#include <QtCore/QDebug>

namespace core {

void StartupRun::NotifyError(const std::string& textKey) const {
  qWarning("[OnStartupElementError]: %s", textKey.c_str());
  m_ended.Fail(engine::Status::Aborted, textKey);
}

std::string StartupElement::Name() const {
  return QString::fromLatin1(metaObject()->className())
      .section(QStringLiteral("::"), -1)
      .remove(QStringLiteral("_StartupElement"))
      .toStdString();
}

}  // namespace core
