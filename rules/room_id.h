#pragma once
#include <string_view>

namespace rules {

// The name in a room's id: "rummy:casuals", or "rummy:x7Kq:Mus 21:30" if players have made it.
inline std::string_view NameInRoomId(std::string_view id) {
  for (int before = 0; before < 2; ++before) id.remove_prefix(id.find(':') + 1);
  return id;
}

}  // namespace rules
