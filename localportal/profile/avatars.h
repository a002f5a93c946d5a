#pragma once
#include <string>

#include "localportal/accounts/accounts.h"

namespace localportal {

// The address of a player's picture at its standard size, which it names as "=sd".
std::string AvatarOf(Portal& portal, const Account& who);

}  // namespace localportal
