#pragma once

namespace profile {

// On the UI bus: the signed-in user's gender has changed, and with it the avatar.
struct OnProfileUpdated {};

}  // namespace profile
