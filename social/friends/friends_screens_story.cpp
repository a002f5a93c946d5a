#include "core/navigation.h"
#include "core/scene_utils.h"
#include "social/people/among_people.h"

using namespace stage::literals;

namespace {

using FriendsScreens = social::AmongPeople;

}  // namespace

TEST_F(FriendsScreens, TheSheetShowsWhoPlaysWhereAndTakesInWhoAsks) {
  Arrive();
  for (const char* one : {"marco", "pili", "santi"}) Befriend(one);
  People().Go(Id("marco"), {.Game = "rummy", .Table = "table-1", .Room = "Lisboa"});
  People().Go(Id("pili"), {});
  stage.Run(1_s);
  Graph().Ask(Id("carmen"), Me());
  stage.Run(1_s);
  stage.Shot("somebody asks");
  EXPECT_TRUE(stage.Find("BTN_AcceptInvite"));

  GoTo("BTN_FRIENDS");  // a guest is asked first whether they want an account
  if (stage.Find("BTN_ClosePopup")) {
    GoTo("BTN_ClosePopup");
    GoTo("BTN_FRIENDS");
  }
  stage.Shot("list");
  EXPECT_TRUE(stage.Shows("Solicitudes de amistad"));
  GoTo("BTN_AcceptFriend");
  EXPECT_TRUE(Graph().AreFriends(Me(), Id("carmen")));
  GoTo("BTN_AddFriendPage");
  stage.Shot("add");
  stage.Type("FLD_FriendName", People().Named("ines").Username);
  GoTo("BTN_SendRequest");
  EXPECT_EQ(Graph().AskedBy(Me()).size(), 1u);
  GoTo("BTN_FriendsSettings");
  stage.Shot("settings");
  GoTo("BTN_Back");
  GoTo("BTN_OutsideFriends");
  EXPECT_FALSE(stage.Find("BTN_FriendsSettings"));
}

TEST_F(FriendsScreens, TheWholeScreenListsFriendsAndRemovesThem) {
  Arrive();
  for (const char* one : {"marco", "pili"}) Befriend(one);
  Graph().Ask(Id("santi"), Me());
  Graph().Blacklist(Me(), Id("carmen"));
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::FriendsScene);
  stage.Run(1_s);
  stage.Shot("friends");
  GoTo("BTN_Accept");
  EXPECT_TRUE(Graph().AreFriends(Me(), Id("santi")));
  GoTo("BTN_ClosePopup");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::FriendsScene));
}
