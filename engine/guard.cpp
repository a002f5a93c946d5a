#include "engine/guard.h"

#include <QtCore/QLoggingCategory>

#include "engine/console.h"

namespace engine {

void ReportFault(std::string_view where, std::string_view what) noexcept {
  static const QLoggingCategory exception(Console::Exceptions);  // by which the console knows it
  qCCritical(exception).noquote() << QString::fromUtf8(where.data(), qsizetype(where.size())) + QStringLiteral(": ") +
                                         QString::fromUtf8(what.data(), qsizetype(what.size()));
}

}  // namespace engine
