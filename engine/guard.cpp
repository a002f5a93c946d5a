#include "engine/guard.h"

#include <QtCore/QDebug>

namespace engine {

void ReportFault(std::string_view where, std::string_view what) noexcept {
  qCritical().noquote() << QString::fromUtf8(where.data(), qsizetype(where.size())) + QStringLiteral(": ") +
                               QString::fromUtf8(what.data(), qsizetype(what.size()));
}

}  // namespace engine
