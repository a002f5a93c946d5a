#pragma once

namespace telemetry {

// Keeps the moment of the app's first start as the preference "INSTALL_TIME"; the session tells it to the backend.
void KeepInstallTime();

}  // namespace telemetry
