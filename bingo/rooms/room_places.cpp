#include "bingo/rooms/room_places.h"

#include <algorithm>

namespace bingo {

using rules::bingo::ChatUser;

void RoomPlaces::Take(const rules::bingo::ConnectedUsers& told) {
  Places.clear();
  for (const auto& user : told.chatUsers) Take(rules::bingo::ConnectedUser{user});
}

void RoomPlaces::Take(const rules::bingo::ConnectedUser& told) {
  const auto& user = told.user;
  if (user.userID.empty() || user.userID == m_me || user.hide) return;
  if (std::ranges::count(Places, user.userID, &ChatUser::userID)) return;
  const auto free = std::ranges::find(Places, std::string(), &ChatUser::userID);
  if (free == Places.end())
    Places.push_back(user);
  else
    *free = user;
}

void RoomPlaces::Take(const rules::bingo::DisconnectedUser& told) {
  const auto place = std::ranges::find(Places, told.userID, &ChatUser::userID);
  if (place != Places.end()) *place = {};
}

}  // namespace bingo
