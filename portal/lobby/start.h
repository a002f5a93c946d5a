#pragma once

namespace portal {

// Puts up what answers every screen from the app's first moment on: the simple popups, the curtain before games and
// the input blocker. Once, when the app starts.
void Start();

}  // namespace portal
