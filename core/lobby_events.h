#pragma once

namespace core {

// On the UI bus: the home lobby stands, after a sign-in and after each game.
struct OnLobbyInitialized {};

}  // namespace core
