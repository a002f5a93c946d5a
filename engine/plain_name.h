#pragma once
#include <QtCore/QString>
#include <string>

namespace engine {

// A name as it is compared with what somebody types: without accents, case and outer blanks.
QString PlainName(const std::string& name);

}  // namespace engine
