#include <gmock/gmock.h>

#include "engine/preferences.h"
#include "friends/facebook_friends.h"
#include "friends/friends_service.h"
#include "friends/on_stage.h"
#include "quillongames/api/friends/friends.rpc.h"
#include "quillongames/api/social/friends/friends.rpc.h"

using namespace stage::literals;
using friends::FriendsService;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct FriendshipStory : friends::FriendsStory {
  FriendsService& Lists() { return stage.Get<FriendsService>(); }

  std::vector<std::string> FriendNames() {
    std::vector<std::string> names;
    const auto answer = Ask<friends::api::GetFriendsResponse>([&](auto reply) { Lists().GetFriendsCached(reply); });
    for (const auto& one : answer.Data.friends()) names.push_back(one.username());
    return names;
  }
  std::vector<std::string> RequestNames() {
    std::vector<std::string> names;
    const auto answer =
        Ask<friends::api::GetFriendRequestsResponse>([&](auto reply) { Lists().GetFriendRequestsCached(reply); });
    for (const auto& one : answer.Data.received()) names.push_back(one.username());
    return names;
  }
};

}  // namespace

TEST_F(FriendshipStory, AskedByNameTheyAcceptAndCannotBeAskedAgain) {
  Enter();
  const auto ask = [&](const std::string& name) {
    return Ask<friends::social::RequestFriendshipResponse>(
        [&](auto reply) { Friends().SendFriendRequest(name, reply); });
  };
  EXPECT_EQ(ask("MARCO_77").Data.friend_id(), IdText("marco"));
  stage.Run(1_s);
  EXPECT_THAT(NamesOf(Session().GetSentFriendRequests()), ElementsAre("Marco_77"));
  EXPECT_TRUE(Session().IsFriendshipRequestSentTo(IdText("marco")));

  People().Wake();
  stage.Run(15_s);
  EXPECT_THAT(NamesOf(Session().GetSentFriendRequests()), IsEmpty());
  EXPECT_THAT(NamesOf(Session().GetFriends()), ElementsAre("Marco_77"));
  EXPECT_THAT(FriendNames(), ElementsAre("Marco_77"));
  EXPECT_THAT(ask("Marco_77").Error, HasSubstr("already friends"));
  EXPECT_EQ(ask("nobody at all").Code, engine::Status::NotFound);
}

TEST_F(FriendshipStory, ANewcomerIsAskedWithinFiveMinutes) {
  People().Wake();
  Enter();
  stage.Run(300_s);
  EXPECT_THAT(NamesOf(Session().GetFriendRequests()), testing::Contains("Abuela Pili"));
}

TEST_F(FriendshipStory, OneRequestIsAcceptedAndAnotherDeclined) {
  Enter();
  for (const char* name : {"pili", "santi"}) Graph().Ask(Id(name), Me());
  stage.Run(1_s);
  EXPECT_THAT(NamesOf(Session().GetFriendRequests()), ElementsAre("Abuela Pili", "Santi88"));
  EXPECT_THAT(RequestNames(), ElementsAre("Abuela Pili", "Santi88"));

  Friends().AcceptFriendRequest(IdText("pili"));
  Lists().RejectFriendRequest(IdText("santi"));  // on the other screen
  stage.Run(1_s);
  EXPECT_THAT(NamesOf(Session().GetFriendRequests()), IsEmpty());
  EXPECT_THAT(RequestNames(), IsEmpty());
  EXPECT_THAT(FriendNames(), ElementsAre("Abuela Pili"));
  EXPECT_THAT(NamesOf(Session().GetFriends()), ElementsAre("Abuela Pili"));

  Graph().Ask(Id("marco"), Me());
  stage.Run(1_s);
  EXPECT_THAT(NamesOf(Session().GetFriendRequests()), ElementsAre("Marco_77"));
  Graph().End(Me(), Id("marco"));  // on another device
  stage.Run(1_s);
  EXPECT_THAT(NamesOf(Session().GetFriendRequests()), IsEmpty());
}

TEST_F(FriendshipStory, WhatEndsOnOneScreenIsOverOnAllAndForBoth) {
  Enter();
  for (const char* name : {"pili", "marco", "lola"}) Befriend(name);
  stage.Run(1_s);
  EXPECT_THAT(FriendNames(), ElementsAre("Abuela Pili", "Marco_77", "Tía Lola"));

  Lists().RemoveFriend(IdText("pili"));
  Friends().DeclineFriendRequest(IdText("marco"));
  Lists().BlacklistFriend(IdText("lola"));
  stage.Run(1_s);
  EXPECT_THAT(FriendNames(), IsEmpty());
  EXPECT_FALSE(Session().IsFriend(IdText("marco")));
  EXPECT_THAT(Session().GetFriends(), IsEmpty());
  EXPECT_THAT(Graph().FriendsOf(Id("pili")), IsEmpty());

  const auto blacklist = [&] {
    return Ask<friends::api::GetBlackListedFriendsResponse>([&](auto reply) { Lists().GetBlackListedFriends(reply); })
        .Data.blacklisted_friends_size();
  };
  EXPECT_EQ(blacklist(), 1);
  Lists().UnBlackListFriend(IdText("lola"));
  stage.Run(1_s);
  EXPECT_EQ(blacklist(), 0);
}

// Each list is asked for once in five minutes, unless something changes; a failure is not kept.
TEST_F(FriendshipStory, TenProfilesCostOneCallForEachList) {
  Enter();
  Befriend("pili");
  stage.Run(1_s);
  namespace social = friends::social;
  const auto calls = [&] { return int(stage.Portal().ArrivalsOf<rpc::SocialFriends::GetFriends>().size()); };
  const auto look = [&] {
    Ask<social::GetPendingRequestsResponse>([&](auto reply) { Friends().GetFriendsRequestCached(reply); });
    return Ask<social::GetFriendsResponse>([&](auto reply) { Friends().GetFriendsCached(reply); });
  };
  stage.Portal().Switches().Fail(rpc::SocialFriends::GetFriends::Path, engine::Status::NotFound);
  EXPECT_FALSE(look());
  const int before = calls();
  for (int profile = 0; profile < 10; ++profile) {
    EXPECT_EQ(look().Data.friends_size(), 1);
    stage.Run(29_s);
  }
  EXPECT_EQ(calls(), before + 1);
  stage.Run(30_s);
  look();
  EXPECT_EQ(calls(), before + 2);
  Friends().DeclineFriendRequest(IdText("pili"));
  stage.Run(1_s);
  EXPECT_EQ(look().Data.friends_size(), 0);
}

TEST_F(FriendshipStory, FacebookFriendsShowUpAsTheyAreThere) {
  Enter();
  const auto known = [&] {
    std::vector<std::string> found;
    const auto answer =
        Ask<friends::api::GetFriendsFromFBIDsResponse>([&](auto reply) { Lists().GetFacebookFriendsRequest(reply); });
    for (const auto& one : answer.Data.friends())
      found.push_back(one.id() + " " + one.username() + " " + one.image_url());
    return found;
  };
  EXPECT_THAT(known(), IsEmpty());
  using friends::FacebookFriends;
  FacebookFriends::Keep({{R"(Marco; "the {one}")", People().Named("marco").Facebook, "https://pictures.example/7"},
                         {"Nobody here", "12", ""},
                         {"Amélie", People().Named("amelie").Facebook, "https://pictures.example/8"}});
  const auto both = ElementsAre(IdText("marco") + R"( Marco; "the {one}" https://pictures.example/7)",
                                IdText("amelie") + " Amélie https://pictures.example/8");
  EXPECT_THAT(known(), both);
  auto& device = stage.Get<engine::Preferences>();
  device.SetString(FacebookFriends::Key, "{broken;" + device.GetString(FacebookFriends::Key));
  EXPECT_THAT(known(), both);
}
