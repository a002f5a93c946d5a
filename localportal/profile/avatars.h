#pragma once
#include <string>

#include "localportal/accounts/accounts.h"

namespace localportal {

// The address of a player's picture at its standard size, which it names as "=sd".
std::string AvatarOf(Portal& portal, const Account& who);
// Changes with the picture, so that nobody shows an old one.
std::string AvatarHashOf(Portal& portal, const Account& who);

}  // namespace localportal
