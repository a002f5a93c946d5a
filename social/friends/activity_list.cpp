#include "social/friends/activity_list.h"

#include <algorithm>

#include "engine/plain_name.h"

namespace social {

using friends::FriendsActivityFriendModel;

FriendsActivityModel FriendsActivityModel::Now() {
  const auto& session = engine::App::Current().Get<friends::PresenceSession>();
  return {session.GetFriends(), session.GetInvitations(), session.GetFriendRequests(), session.GetSentFriendRequests()};
}

std::vector<FriendsActivityComponentModel> ShowList(const FriendsActivityModel& model,
                                                    const FriendsActivityView& view) {
  const QString filter = engine::PlainName(view.filterName);
  const auto passes = [&](const std::string& name) { return engine::PlainName(name).contains(filter); };
  const auto friendOf = [&](const std::string& id) {
    return std::ranges::find(model.Friends, id, &FriendsActivityFriendModel::UserId);
  };

  std::vector<FriendsActivityComponentModel> list;
  const auto add = [&](FriendsListType type, bool isAlwaysThere, const std::vector<std::string>& ids) {
    if (ids.empty() && !isAlwaysThere) return;
    const bool isUnfolded = view.HeadersDisplayState.at(type) || !filter.isEmpty();
    list.push_back({FriendsComponentType::HEADER, type, {}, int(ids.size()), isUnfolded});
    if (isUnfolded)
      for (const auto& id : ids) list.push_back({FriendsComponentType::COMPONENT, type, id});
  };
  const auto strangers = [&](const std::vector<friends::Person>& people) {
    std::vector<std::string> ids;
    for (const auto& one : people)
      if (friendOf(one.UserId) == model.Friends.end()) ids.push_back(one.UserId);
    return ids;
  };

  std::vector<std::string> invitations, online, offline;
  for (const auto& one : model.Invitations)
    if (const auto sender = friendOf(one.SenderId); sender != model.Friends.end() && passes(sender->Username))
      invitations.push_back(one.SenderId);
  for (const auto& one : model.Friends)
    if (passes(one.Username)) (one.IsOnline() ? online : offline).push_back(one.UserId);

  add(FriendsListType::INVITATION, false, invitations);
  add(FriendsListType::REQUEST, false, strangers(model.Requests));
  add(FriendsListType::FRIEND_ONLINE, true, online);
  add(FriendsListType::REQUEST_SENT, false, strangers(model.SentRequests));
  add(FriendsListType::FRIEND_OFFLINE, true, offline);
  return list;
}

}  // namespace social
