#pragma once
#include <QtCore/QString>

namespace diagnostics {

// What the operators have set, as rich text; what they wrote is shown, not followed.
QString RemoteConfigText();

}  // namespace diagnostics
