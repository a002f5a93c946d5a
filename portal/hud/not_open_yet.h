#pragma once
#include <string>

namespace portal {

// The way from a button to its screen. If the app has no such screen yet, the player reads that it will open soon.
void OpenScene(const std::string& sceneName);
void TellNotOpenYet();

}  // namespace portal
