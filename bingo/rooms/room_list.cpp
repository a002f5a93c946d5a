#include "bingo/rooms/room_list.h"

#include <algorithm>

namespace bingo {

using rules::bingo::ListedRoom;

const ListedRoom* RoomList::Find(const std::string& id) const {
  const auto found = std::ranges::find(All, id, &ListedRoom::id);
  return found == All.end() ? nullptr : &*found;
}

const ListedRoom* RoomList::Any(const std::string& scheme, rules::Chance& chance) const {
  std::vector<const ListedRoom*> lively;
  const ListedRoom* first = nullptr;
  for (const auto& room : All) {
    if (room.scheme != scheme) continue;
    if (!first) first = &room;
    if (room.totalUsers > 1) lively.push_back(&room);
  }
  return lively.empty() ? first : chance.OneOf(lively);
}

std::vector<ListedRoom> RoomList::For(const Account& who) const {
  std::vector<ListedRoom> shown;
  const bool isForVips = who.IsVip() || who.IsAdmin();
  std::ranges::copy_if(All, std::back_inserter(shown), [&](const ListedRoom& room) {
    return room.priceCard > 0 && (isForVips || (room.scheme != "vip" && room.scheme != "supervip"));
  });
  std::ranges::stable_sort(shown, {}, &ListedRoom::priceCard);
  return shown;
}

void RoomList::Take(const rules::bingo::Rooms& told) {
  All = told.rooms.roomsList;
  Playing = told.totalPlayers;
}

void RoomList::Take(const rules::bingo::AllConnectedUsers& told) {
  Playing = told.totalUsersConnected;
  for (auto& room : All)
    if (const auto count = told.usersByRoom.find(room.id); count != told.usersByRoom.end())
      room.totalUsers = count->second;
}

}  // namespace bingo
