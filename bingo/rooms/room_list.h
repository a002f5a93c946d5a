#pragma once
#include <map>
#include <string>
#include <vector>

#include "bingo/account.h"
#include "rules/bingo_messages.h"
#include "rules/chance.h"

namespace bingo {

// All rooms, how many play there, and which friends.
struct RoomList {
  using Hears =
      rules::bingo::Messages<rules::bingo::Rooms, rules::bingo::AllConnectedUsers, rules::bingo::FriendsByRoom>;

  std::vector<rules::bingo::ListedRoom> All;
  std::map<std::string, std::vector<std::string>> Friends;  // by room
  int Playing = 0;

  const rules::bingo::ListedRoom* Find(const std::string& id) const;
  // A room of this kind: any that has company, else the first. Null if there is none.
  const rules::bingo::ListedRoom* Any(const std::string& scheme, rules::Chance& chance) const;
  // What this player is shown: what has a price, and what is for VIPs only to them. By price.
  std::vector<rules::bingo::ListedRoom> For(const Account& who) const;

  void Take(const rules::bingo::Rooms& told);
  void Take(const rules::bingo::AllConnectedUsers& told);
  void Take(const rules::bingo::FriendsByRoom& told) { Friends = told.friendsByRoom; }
};

}  // namespace bingo
