#pragma once
#include <exception>
#include <string>
#include <string_view>

namespace engine {

// Logs what went wrong in a piece of the app. A test in which this happens fails.
void ReportFault(std::string_view where, std::string_view what) noexcept;

// Stands around every call from the engine into a piece: an exception ends that call and no other.
// Returns whether the call came to its end.
template <class Call>
bool Guarded(std::string_view where, Call&& call) noexcept {
  try {
    call();
    return true;
  } catch (const std::exception& error) {
    ReportFault(where, error.what());
  } catch (...) {
    ReportFault(where, "an exception of unknown type");
  }
  return false;
}

}  // namespace engine
