#pragma once
#include <map>

#include "slots/platform/gifts.h"

namespace slots {

// Tells the player what has become of gifts to friends. The names, by the friends' ids, are for those who got none.
void TellSent(const engine::Result<SendGifts::Answer>& told, const std::map<std::string, std::string>& names);

}  // namespace slots
