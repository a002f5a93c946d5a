#pragma once

namespace portal {

// On the UI bus: the list of those with whom the player played last has opened.
struct OnRecentlyPlayedWithOpened {};

}  // namespace portal
