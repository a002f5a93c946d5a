#pragma once

namespace portal {

// On the UI bus: the list of those with whom the player played last has opened.
struct OnRecentlyPlayedWithOpened {};

namespace FTUEEvents {
struct OnSetNextStepFTUE {};  // the tutorial that is on goes on
}  // namespace FTUEEvents

}  // namespace portal
