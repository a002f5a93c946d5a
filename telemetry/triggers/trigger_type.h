#pragma once

namespace telemetry {

// Who caused an action. The numbers are the protocol's.
enum class TriggerType { Invalid = 0, Automatic = 1, User = 2 };

}  // namespace telemetry
