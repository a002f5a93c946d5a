#include "social/friends/activity_list.h"

#include <gmock/gmock.h>

using friends::presence::Availability;
using social::FriendsActivityModel;
using social::FriendsActivityView;
using social::FriendsListType;
using testing::ElementsAre;

namespace {

friends::FriendsActivityFriendModel Pal(const std::string& name, Availability::Status status) {
  friends::FriendsActivityFriendModel pal;
  pal.UserId = pal.Username = name;
  pal.UserAvailability.set_status(status);
  return pal;
}

// "online 2: Ana, Bea"; a folded section has no names.
std::vector<std::string> Shown(const FriendsActivityModel& model, const FriendsActivityView& view = {}) {
  static const std::map<FriendsListType, std::string> names = {{FriendsListType::INVITATION, "invitations"},
                                                               {FriendsListType::REQUEST, "requests"},
                                                               {FriendsListType::FRIEND_ONLINE, "online"},
                                                               {FriendsListType::REQUEST_SENT, "sent"},
                                                               {FriendsListType::FRIEND_OFFLINE, "offline"}};
  std::vector<std::string> shown;
  for (const auto& row : ShowList(model, view))
    if (row.type == social::FriendsComponentType::HEADER)
      shown.push_back(names.at(row.listType) + " " + std::to_string(row.headerCount));
    else
      shown.back() += " " + row.UserId;
  return shown;
}

const FriendsActivityModel everybody{
    .Friends = {Pal("Ana", Availability::STATUS_ONLINE), Pal("Bea", Availability::STATUS_BUSY),
                Pal("Joana", Availability::STATUS_INVISIBLE), Pal("Leo", Availability::STATUS_OFFLINE)},
    .Invitations = {{.SenderId = "Ana"}, {.SenderId = "a stranger"}},
    .Requests = {{"Rita", "Rita", {}}, {"Leo", "Leo", {}}},
    .SentRequests = {{"Max", "Max", {}}}};

}  // namespace

TEST(ActivityList, HasASectionForEachKindAndFoldsThem) {
  EXPECT_THAT(Shown({}), ElementsAre("online 0", "offline 0"));
  EXPECT_THAT(Shown(everybody),
              ElementsAre("invitations 1 Ana", "requests 1 Rita", "online 2 Ana Bea", "sent 1", "offline 2"));
  FriendsActivityView view;
  view.HeadersDisplayState[FriendsListType::FRIEND_ONLINE] = false;
  view.HeadersDisplayState[FriendsListType::FRIEND_OFFLINE] = true;
  EXPECT_THAT(Shown(everybody, view),
              ElementsAre("invitations 1 Ana", "requests 1 Rita", "online 2", "sent 1", "offline 2 Joana Leo"));
}

TEST(ActivityList, FindsFriendsByAnyPartOfTheirNameButHidesNoRequest) {
  EXPECT_THAT(Shown(everybody, {.filterName = "AN"}),
              ElementsAre("invitations 1 Ana", "requests 1 Rita", "online 1 Ana", "sent 1 Max", "offline 1 Joana"));
  EXPECT_THAT(Shown(everybody, {.filterName = "léo "}),
              ElementsAre("requests 1 Rita", "online 0", "sent 1 Max", "offline 1 Leo"));
}
