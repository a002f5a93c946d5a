#pragma once

namespace portal {

// Opens the scene that leads the player to the lobby. Reading it takes a moment, in which what it needs is made ready.
void OpenFirstScene();

}  // namespace portal
