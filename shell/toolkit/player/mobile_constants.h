#pragma once
#include <string>
#include <string_view>

namespace shell {

namespace MobileConstants {
// What the signed-in player is called on screen. A guest has no name of their own.
std::string GetDisplayUsername();
}  // namespace MobileConstants

namespace MobileUtils {
// Whether a user name holds more than the letters a to z and digits; capital letters count as more.
bool ContainsAnySymbol(std::string_view text);
}  // namespace MobileUtils

}  // namespace shell
