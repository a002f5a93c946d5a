#pragma once

namespace social {

// Where avatars are dressed. Whatever game is open makes room for it.
void OpenMarketplace();

}  // namespace social
