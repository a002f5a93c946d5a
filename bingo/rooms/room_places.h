#pragma once
#include <string>
#include <vector>

#include "rules/bingo_messages.h"

namespace bingo {

// Who else is in the room and has a profile. Whoever comes takes the place of the first who has left, so that the
// others keep theirs; a place without an id is free.
struct RoomPlaces {
  using Hears =
      rules::bingo::Messages<rules::bingo::UserLoginProfile, rules::bingo::Joined, rules::bingo::Left,
                             rules::bingo::ConnectedUsers, rules::bingo::ConnectedUser, rules::bingo::DisconnectedUser>;

  std::vector<rules::bingo::ChatUser> Places;

  void Take(const rules::bingo::UserLoginProfile& me) { m_me = me.profile.ID; }
  void Take(const rules::bingo::Joined&) { Places.clear(); }
  void Take(const rules::bingo::Left&) { Places.clear(); }
  void Take(const rules::bingo::ConnectedUsers& told);
  void Take(const rules::bingo::ConnectedUser& told);
  void Take(const rules::bingo::DisconnectedUser& told);

 private:
  std::string m_me;
};

}  // namespace bingo
