#pragma once
#include <map>
#include <string>
#include <vector>

#include "bingo/account.h"
#include "rules/bingo_company_messages.h"

namespace bingo {

// Who is in the room, and who was: their lines still have a name.
struct RoomUsers {
  using Hears = rules::bingo::Messages<rules::bingo::Left, rules::bingo::ConnectedUsers, rules::bingo::ConnectedUser,
                                       rules::bingo::DisconnectedUser>;

  std::map<std::string, rules::bingo::ChatUser> Known;  // by id; `connected` are here
  FIELDS(Known)

  const rules::bingo::ChatUser* Find(const std::string& id) const;
  // By the name as it is stored, or else as it is shown; empty if nobody is called so.
  std::string IdOf(const std::string& name) const;
  // Who says a line. The server names them by id or name, and in brackets where a match speaks of them. Null: nobody.
  const rules::bingo::ChatUser* SenderOf(const rules::bingo::EventMessage& line) const;
  // As they are shown, for an id or for several: "[12, 34]".
  std::string NamesOf(const std::string& ids) const;

  void Take(const rules::bingo::Left&) { Known.clear(); }
  void Take(const rules::bingo::ConnectedUsers& told);
  void Take(const rules::bingo::ConnectedUser& told);
  void Take(const rules::bingo::DisconnectedUser& told);
};

enum class UsersListType {
  MODERATORS_TITLE,
  MODERATORS,
  FRIENDS_TITLE,
  FRIENDS,
  OTHERS_TITLE,
  OTHERS,
  BLACKLIST_TITLE,
  BLACKLIST
};
enum class UsersOrder { Name, Level, Chips, Status };

// A heading with the number of those below it, or somebody.
struct UsersListRow {
  UsersListType type = UsersListType::OTHERS;
  std::string id, name, avatar;
  int level = 0;
  int64_t chips = 0;
  bool isMe = false, isPlaying = false, isModerator = false;
  int count = 0;
  FIELDS(type, id, name, avatar, level, chips, isMe, isPlaying, isModerator, count)
};

// The list of all who are here: moderators, friends with me first, others, and whom I don't like. `isReversed` turns
// the order of each part round.
std::vector<UsersListRow> UsersListOf(const RoomUsers& users, const Account& me,
                                      const std::vector<rules::bingo::Player>& playing, UsersOrder order,
                                      bool isReversed);

}  // namespace bingo
