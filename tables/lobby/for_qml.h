#pragma once
#include <QtCore/QString>
#include <string>

namespace tables {

inline QString ForQml(const std::string& text) { return QString::fromStdString(text); }

}  // namespace tables
