#pragma once

namespace telemetry {

// Starts all that watches the app from its first moment on: once, before any screen and before the sign-in.
void Start();

}  // namespace telemetry
