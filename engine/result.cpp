#include "engine/result.h"

#include <array>

namespace engine {

std::string_view NameOf(Status status) {
  static constexpr std::array<std::string_view, 18> Names = {
      "OK",       "Cancelled",       "Unknown",          "InvalidArgument",   "DeadlineExceeded",
      "NotFound", "AlreadyExists",   "PermissionDenied", "ResourceExhausted", "FailedPrecondition",
      "Aborted",  "OutOfRange",      "Unimplemented",    "Internal",          "Unavailable",
      "DataLoss", "Unauthenticated", "Replaced"};
  const auto index = size_t(status);
  return index < Names.size() ? Names[index] : Names[2];
}

}  // namespace engine
