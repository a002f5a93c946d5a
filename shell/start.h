#pragma once

namespace shell {

// Starts all that watches over the player's coming and going: once, when the app starts, before any screen.
void Start();

}  // namespace shell
