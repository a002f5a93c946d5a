#pragma once
#include "net/login_event.h"
#include "stage/stage.h"

namespace stage {

// Signs the player in as the guest of this device, and waits until the backend's session is open.
net::OnLoginEvent SignIn(Stage& stage);

}  // namespace stage
