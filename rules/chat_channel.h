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

// The room's id, if it is one's.
inline std::string_view RoomOfChannel(std::string_view channel) {
  constexpr std::string_view Mark = ".ROOM_";
  const size_t mark = channel.find(Mark);
  return mark == channel.npos ? std::string_view() : channel.substr(mark + Mark.size());
}

}  // namespace rules
