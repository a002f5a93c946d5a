#pragma once

namespace rules {

// Why the portal ends a table's stream though the table goes on: the player has opened it on another device.
constexpr const char* OpenedElsewhere = "the table was opened elsewhere";

}  // namespace rules
