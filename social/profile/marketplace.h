#pragma once

namespace social {

// Where avatars are dressed. Whatever game is open makes room for it, if the player wants to leave it.
void OpenMarketplace();

}  // namespace social
