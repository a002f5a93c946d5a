#include "bingo/company/room_users.h"

#include <QtCore/QStringList>
#include <algorithm>

#include "bingo/names.h"
#include "shell/toolkit/player/player_name.h"

namespace bingo {

using rules::bingo::ChatUser;

const ChatUser* RoomUsers::Find(const std::string& id) const {
  const auto found = Known.find(id);
  return found == Known.end() ? nullptr : &found->second;
}

std::string RoomUsers::IdOf(const std::string& name) const {
  constexpr std::string_view Hidden = "[H] ";
  const auto stored = [&](const ChatUser& user) {
    return user.nickname.substr(user.nickname.starts_with(Hidden) ? Hidden.size() : 0);
  };
  // "Ann" and "ann" are two, and look the same.
  for (const auto& [id, user] : Known)
    if (stored(user) == name) return id;
  for (const auto& [id, user] : Known)
    if (shell::PlayerName(stored(user)) == name) return id;
  return {};
}

const ChatUser* RoomUsers::SenderOf(const rules::bingo::EventMessage& line) const {
  if (line.from == "match") {
    const size_t begin = line.message.find('['), end = line.message.find(']', begin);
    return end == std::string::npos ? nullptr : Find(line.message.substr(begin + 1, end - begin - 1));
  }
  if (line.from.empty()) return line.to.empty() ? nullptr : Find(line.to);
  const auto* sender = Find(line.from);
  return sender ? sender : Find(IdOf(line.from));
}

std::string RoomUsers::NamesOf(const std::string& ids) const {
  const auto nameOf = [this](const std::string& id) {
    const auto* user = Find(id);
    return user ? shell::PlayerName(id, user->nickname) : id;
  };
  if (!ids.starts_with('[') || !ids.ends_with(']')) return nameOf(ids);
  std::string names;
  const QString listed = QString::fromStdString(ids).mid(1).chopped(1);
  for (const auto& id : listed.split(QLatin1Char(','), Qt::SkipEmptyParts))
    names += (names.empty() ? "" : ", ") + nameOf(id.trimmed().toStdString());
  return names;
}

void RoomUsers::Take(const rules::bingo::ConnectedUsers& told) {
  Known.clear();
  for (const auto& user : told.chatUsers) Take(rules::bingo::ConnectedUser{user});
}

void RoomUsers::Take(const rules::bingo::ConnectedUser& told) {
  if (told.user.userID.empty()) return;
  auto& user = Known[told.user.userID] = told.user;
  user.connected = true;
}

void RoomUsers::Take(const rules::bingo::DisconnectedUser& told) {
  if (const auto gone = Known.find(told.userID); gone != Known.end()) gone->second.connected = false;
}

std::vector<UsersListRow> UsersListOf(const RoomUsers& users, const Account& me,
                                      const std::vector<rules::bingo::Player>& playing, UsersOrder order,
                                      bool isReversed) {
  using Type = UsersListType;
  const auto isIn = [](const std::vector<rules::bingo::Friend>& list, const std::string& id) {
    return std::ranges::count(list, id, &rules::bingo::Friend::UserID) > 0;
  };
  std::map<Type, std::vector<UsersListRow>> parts;
  const auto add = [&](const ChatUser& user) {
    const bool isMe = user.userID == me.User.ID, isModerator = user.role == "COMMUNITY";
    const Type type = isModerator                             ? Type::MODERATORS
                      : isMe || isIn(me.Friends, user.userID) ? Type::FRIENDS
                      : isIn(me.BlackList, user.userID)       ? Type::BLACKLIST
                                                              : Type::OTHERS;
    parts[type].push_back({type, user.userID, (user.hide ? "[H] " : "") + shell::PlayerName(user.userID, user.nickname),
                           PictureOf(user.avatar, user.userID, "normal"), user.level,
                           isMe ? std::max<int64_t>(0, me.Chips()) : user.chips, isMe,
                           std::ranges::count(playing, user.userID, &rules::bingo::Player::id) > 0, isModerator, 0});
  };
  for (const auto& [id, user] : users.Known)
    if (user.connected && (!user.hide || id == me.User.ID)) add(user);
  if (const auto* self = users.Find(me.User.ID); !self || !self->connected)
    add({.userID = me.User.ID,
         .nickname = me.User.alias,
         .avatar = me.User.avatars,
         .level = me.User.experience.level,
         .connected = true,
         .role = me.User.role});

  std::vector<UsersListRow> rows;
  for (auto& [type, part] : parts) {
    // First the highest, and names from A on.
    const auto before = [&](const UsersListRow& one, const UsersListRow& other) {
      if (one.isMe != other.isMe && type == Type::FRIENDS) return one.isMe;
      const auto& first = isReversed ? other : one;
      const auto& second = isReversed ? one : other;
      if (order == UsersOrder::Level && first.level != second.level) return first.level > second.level;
      if (order == UsersOrder::Chips && first.chips != second.chips) return first.chips > second.chips;
      if (order == UsersOrder::Status && first.isPlaying != second.isPlaying) return first.isPlaying;
      return QString::localeAwareCompare(QString::fromStdString(first.name), QString::fromStdString(second.name)) < 0;
    };
    std::ranges::stable_sort(part, before);
    rows.push_back({.type = Type(int(type) - 1), .count = int(part.size())});
    rows.insert(rows.end(), part.begin(), part.end());
  }
  return rows;
}

}  // namespace bingo
