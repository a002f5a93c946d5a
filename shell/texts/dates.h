#pragma once
#include <string>

#include "engine/loop.h"

namespace shell {

// A moment in the device's time zone and the player's language. The format is a pattern such as "dd/MM" or
// "d MMMM yyyy", whose slash is written as the language does: 03/03, but 03.03 in German; or "d", "D" and "t" for the
// language's own short date, long date and time.
std::string FormatDate(engine::Loop::Wall moment, const std::string& format);

// Hours, minutes and seconds until then: 49:05:09. Never below nothing.
std::string TimeUntil(engine::Loop::Wall moment);

}  // namespace shell
