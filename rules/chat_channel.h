#pragma once
#include <string_view>

namespace rules {

// The table whose chat this channel is: "rummy:01HX…". Empty for a room's, "rummy.ROOM_rummy:casuals", whose own id may
// hold a colon, too.
inline std::string_view TableOfChannel(std::string_view channel) {
  const size_t colon = channel.find(':');
  if (colon == channel.npos || channel.find(".ROOM_") != channel.npos) return {};
  return channel.substr(colon + 1);
}

}  // namespace rules
