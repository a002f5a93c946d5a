#pragma once
#include <string>

#include "core/described.h"

// On the UI bus, from tables to the social screens.
namespace tables {

// The player has touched somebody: their profile is to open.
struct OnProfileShow {
  std::string id, name;
  std::string origin;  // "INGAME", "EndGame"
  FIELDS(id, name, origin)
};

}  // namespace tables
