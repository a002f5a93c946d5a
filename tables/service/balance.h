#pragma once
#include "portal/hud/purse.h"

namespace tables {

// See Purse::Read.
inline void ReadBalance(engine::Reply<engine::Nothing> isRead = {}) {
  engine::App::Current().Get<portal::Purse>().Read(std::move(isRead));
}

}  // namespace tables
