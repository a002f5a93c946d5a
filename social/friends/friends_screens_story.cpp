#include "core/navigation.h"
#include "core/scene_utils.h"
#include "friends/chat_service.h"
#include "friends/facebook_friends.h"
#include "localportal/content/bundle_store.h"
#include "localportal/social/channels.h"
#include "localportal/social/companions.h"
#include "localportal/social/presence.h"
#include "localportal/tables/tables.h"
#include "portal/events.h"
#include "portal/hud/hud_view.h"
#include "quillongames/api/social/friends/friends.rpc.h"
#include "quillongames/api/social/invites/invites.rpc.h"
#include "shell/popup/news.h"
#include "shell/toolkit/player/avatar_display_once_component.h"
#include "social/friends/friends_activity_controller.h"
#include "social/friends/in_game_invite_popup_controller.h"
#include "social/friends/recently_played_with.h"
#include "social/people/among_people.h"
#include "tables/service/events.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

struct FriendsScreens : social::AmongPeople {
  void OpenScreen() {
    stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::FriendsScene);
    stage.Run(1_s);
  }
  // As if the player had a table of rummy on the screen.
  void PlayRummy() { Play(portal::liveops_api::GAME_TYPE_RUMMY, "rummy"); }
  void Play(portal::liveops_api::GameType type, const std::string& id) {
    friends::OnPresenceGameOpened opened;
    opened.Game.set_game_type(type);
    opened.Game.set_internal_id(id);
    stage.Get<core::F7nBus>().Send(opened);
  }
  void Meet(const std::string& resident) {
    tables::OnJoinedEvent joined;
    joined.Data.mutable_player()->set_id(std::to_string(Id(resident)));
    joined.Data.mutable_player()->set_name(People().Named(resident).Username);
    joined.Data.mutable_player()->set_avatar_url("http://127.0.0.1:1/of-an-earlier-portal.png");
    stage.Get<core::F7nBus>().Send(joined);
  }
};

}  // namespace

TEST_F(FriendsScreens, TheSheetShowsWhoPlaysWhereAndTakesInWhoAsks) {
  Arrive();
  for (const char* one : {"marco", "pili", "santi"}) Befriend(one);
  People().Go(Id("marco"), {.Game = "rummy", .Table = "table-1", .Room = "casuals"});
  People().Go(Id("pili"), {});
  stage.Run(1_s);
  GoTo("BTN_INBOX");
  Graph().Ask(Id("carmen"), Me());
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite")) << "not over other screens";
  GoTo("BTN_ClosePopup");
  stage.Run(2_s);
  stage.Shot("somebody asks");
  EXPECT_TRUE(stage.Find("BTN_AcceptInvite"));
  stage.Run(15_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite")) << "it holds nobody up";

  Graph().Ask(Id("ramon"), Me());
  GoTo("BTN_FRIENDS");
  stage.Shot("list");
  EXPECT_TRUE(stage.Shows("Solicitudes de amistad"));
  GoTo("BTN_AcceptFriend");
  EXPECT_EQ(Graph().FriendsOf(Me()).size(), 4u);
  GoTo("BTN_DeclineFriend");
  EXPECT_TRUE(Graph().WhoAsked(Me()).empty());
  EXPECT_EQ(Graph().FriendsOf(Me()).size(), 4u);
  EXPECT_FALSE(stage.Shows("Solicitudes de amistad"));

  People().Go(Id("pili"), {.Game = "bingo", .Table = {}, .Room = {}});
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Bingo"));
  stage.Type("FLD_FindFriend", "SANT");
  stage.Run(0.2_s);
  EXPECT_TRUE(stage.Shows("Santi88")) << "in a section that was folded";
  EXPECT_FALSE(stage.Shows("Abuela Pili"));
  GoTo("AREA_Person");
  stage.Shot("beside the face");
  EXPECT_TRUE(stage.IsOpen("UserSheetScene")) << "the row opens what the face does";
  People().Go(Id("santi"), {.Game = "buraco", .Table = {}, .Room = {}});
  stage.Run(1_s);
  EXPECT_FALSE(stage.Shows("Buraco")) << "the list stands still below the card";
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Buraco"));
  stage.Type("FLD_FindFriend", "X");
  stage.Run(0.2_s);
  stage.Shot("nobody");
  EXPECT_TRUE(stage.Shows("Aquí nadie se llama así."));
}

// With an account of their own, friends would find them again.
TEST_F(FriendsScreens, AGuestIsAskedForAnAccountOnceTheyHaveSeenTheirFriends) {
  Arrive();
  const auto isAsked = [&] { return stage.IsOpen(core::SceneUtils::RewardAdScene); };
  GoTo("BTN_FRIENDS");
  stage.Run(5_s);
  EXPECT_TRUE(stage.Find("FLD_FindFriend"));
  EXPECT_FALSE(isAsked());
  GoTo("BTN_OutsideFriends");
  stage.Run(2_s);
  EXPECT_TRUE(isAsked());
  GoTo("BTN_ClosePopup");
  GoTo("BTN_FRIENDS");
  GoTo("BTN_OutsideFriends");
  stage.Run(5_s);
  EXPECT_FALSE(isAsked());
}

// Between two games the lobby is seen for a moment.
TEST_F(FriendsScreens, AGuestWhoFollowsAFriendToAnotherGameIsNotAskedOnTheWay) {
  Arrive();
  Build("rummy");
  Build("buraco");
  const auto isAsked = [&] { return stage.IsOpen(core::SceneUtils::RewardAdScene); };
  const auto open = [](const char* game) {
    portal::liveops_api::OpenGame opened;
    opened.mutable_game()->set_internal_id(game);
    opened.mutable_game()->set_game_type(game == std::string("rummy") ? portal::liveops_api::GAME_TYPE_RUMMY
                                                                      : portal::liveops_api::GAME_TYPE_BURACO);
    TheLobby().OpenGame(opened);
  };
  open("rummy");
  ASSERT_TRUE(stage.RunUntil([&] { return IsGameOpen(); }));
  stage.Run(2_s);
  for (int times = 0; times < 2; ++times) Send(portal::OnFriendsActivityOpened{});
  stage.Run(2_s);
  TheLobby().CloseCurrentGame([&] { open("buraco"); });
  stage.Run(5_s);
  EXPECT_TRUE(TheLobby().CurrentGame());
  EXPECT_FALSE(isAsked());
  TheLobby().CloseCurrentGame();
  stage.Run(5_s);
  EXPECT_TRUE(isAsked());
}

TEST_F(FriendsScreens, WhoeverComesUnderTheFingerAtTheLastMomentIsNotMeant) {
  Arrive();
  Befriend("pili");
  Graph().Ask(Id("carmen"), Me());
  GoTo("BTN_FRIENDS");
  friends::presence::InvitedToPlayEvent invitation;
  invitation.set_game_id("Rummy");
  stage.Portal().Get<localportal::Presence>().Invite(Id("pili"), Me(), invitation);
  stage.RunUntil([&] { return stage.Shows("Invitaciones"); });
  const auto waiting = [&] {
    return stage.Get<friends::PresenceSession>().GetInvitations().size() + Graph().WhoAsked(Me()).size();
  };
  stage.Click("BTN_DeclineFriend");
  stage.Run(1_s);
  EXPECT_EQ(waiting(), 2u);
  GoTo("BTN_DeclineFriend");
  EXPECT_EQ(waiting(), 1u);
}

TEST_F(FriendsScreens, WhatThePortalDidNotHearStillStands) {
  Arrive();
  Befriend("pili");
  Graph().Ask(Id("carmen"), Me());
  GoTo("BTN_FRIENDS");
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::SocialFriends::AcceptFriendship::Path, engine::Status::Unavailable, 9);
  GoTo("BTN_AcceptFriend");
  stage.Run(20_s);
  stage.Shot("not accepted");
  EXPECT_TRUE(stage.Find("BTN_AcceptFriend"));
  switches.Fail(rpc::SocialFriends::AcceptFriendship::Path, engine::Status::Unavailable, 0);
  switches.LoseAnswer(rpc::SocialFriends::AcceptFriendship::Path);
  GoTo("BTN_AcceptFriend");
  stage.Run(20_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptFriend"));
  EXPECT_TRUE(Graph().AreFriends(Me(), Id("carmen")));

  stage.Portal().Stop();
  stage.Run(5_s);
  stage.Type("FLD_FindFriend", "carmen");
  stage.Shot("no portal");
  EXPECT_TRUE(stage.Shows("Carmen R.")) << "as they were last seen";
  Graph().End(Id("carmen"), Me());
  stage.Portal().Start();
  stage.RunUntil([&] { return !stage.Get<friends::PresenceSession>().IsFriend(std::to_string(Id("carmen"))); });
}

TEST_F(FriendsScreens, ANameIsEnoughToAskSomebody) {
  Arrive();
  GoTo("BTN_FRIENDS");
  stage.Shot("nobody yet");
  GoTo("BTN_AddFriendPage");
  stage.Shot("add");
  EXPECT_TRUE(stage.Find("FLD_FriendName")->property("isWriting").toBool()) << "without a touch";
  stage.Type("FLD_FriendName", "Ines");
  GoTo("BTN_SendRequest");
  EXPECT_EQ(Graph().AskedBy(Me()), std::vector{Id("ines")});
  EXPECT_TRUE(stage.Shows("Solicitudes enviadas"));
  GoTo("BTN_AddFriendPage");
  stage.Type("FLD_FriendName", "Nadie_7");
  stage.Run(7_s);  // until the first notice has gone
  GoTo("BTN_SendRequest");
  EXPECT_TRUE(stage.Shows("Aquí nadie se llama Nadie_7"));
  ASSERT_TRUE(stage.Find("FLD_FriendName")) << "the name can be mended";
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("FLD_FindFriend")) << "one step back";
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("FLD_FindFriend"));
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "the player doesn't want to leave the app";
}

TEST_F(FriendsScreens, AFriendIsInvitedOnceInTenSeconds) {
  Arrive("de");
  Befriend("pili");
  People().Go(Id("pili"), {});
  PlayRummy();
  stage.Run(1_s);
  GoTo("BTN_FRIENDS");
  const auto sent = [&] { return stage.Portal().ArrivalsOf<rpc::Invites::InviteToPlay>().size(); };
  GoTo("BTN_InviteToGame");
  stage.Shot("invited");
  EXPECT_TRUE(stage.Shows("Eingeladen"));
  GoTo("BTN_InviteToGame");
  EXPECT_EQ(sent(), 1u);
  stage.Run(10_s);
  GoTo("BTN_InviteToGame");
  EXPECT_EQ(sent(), 2u);
  const auto open = stage.Portal().Get<localportal::Database>().Ask("SELECT id FROM invitations");
  stage.Portal().Get<localportal::Presence>().Decline(Id("pili"), open.at(0).Text(0));
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Abgelehnt"));
  EXPECT_FALSE(stage.Shows("kann gerade nicht kommen")) << "the list says so already";
  stage.Run(10_s);
  GoTo("BTN_InviteToGame");
  Send(friends::OnInvitationDeclined{});
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Abgelehnt")) << "it can be nobody else's answer";
  People().Go(Id("pili"), {.Game = "rummy", .Table = "her table", .Room = "casuals"});
  stage.Run(1_s);
  stage.Shot("two ways");
  EXPECT_TRUE(stage.Find("BTN_JoinFriend"));
}

TEST_F(FriendsScreens, ASeatIsLookedAtBeforeItIsTaken) {
  Arrive("de");
  Befriend("amelie");  // plays in pairs
  auto& companions = stage.Portal().Get<localportal::Companions>();
  const auto& amelie = People().Named("amelie");
  ASSERT_TRUE(companions.OfferSeat(amelie, Me()));
  stage.Run(1_s);
  GoTo("BTN_FRIENDS");
  stage.Shot("invited");
  GoTo("BTN_AcceptFriend");
  stage.Shot("the seat");
  EXPECT_TRUE(stage.Shows("Zusammen spielen?"));
  GoTo("BTN_Decline");
  EXPECT_FALSE(stage.Shows("Einladungen")) << "it is gone";

  ASSERT_TRUE(companions.OfferSeat(amelie, Me()));
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Einladungen"));
  stage.Run(60_s);
  EXPECT_FALSE(stage.Shows("Einladungen")) << "nobody waits longer";
}

TEST_F(FriendsScreens, WhoDeclinesASeatIsWaitedForNoLonger) {
  Arrive("de");
  Befriend("pili");
  stage.Run(1_s);
  for (const bool isKnown : {true, false}) {
    stage.Get<core::UiBus>().Send(friends::OnInvitationDeclined{isKnown ? std::to_string(Id("pili")) : std::string()});
    stage.Run(0.5_s);
    stage.Shot(isKnown ? "pili declines" : "somebody declines");
    EXPECT_TRUE(stage.Shows(isKnown ? "Abuela Pili kann gerade nicht kommen." : "Dein Gast kann gerade nicht kommen."));
    stage.Run(7_s);
  }
}

// The game is not on the device: in the friend's place there is a question, then a bar.
TEST_F(FriendsScreens, AGameIsFetchedOnTheWay) {
  Arrive();
  Befriend("pili");
  Arrive();  // the app starts anew, and nobody else is counted
  auto& game = Build("rummy", {"lucky_fair"});
  content::ContentLobby family;
  family.bundles = {"machines_sounds_common"};
  game.lobbyDependency = std::make_shared<content::ContentLobby>(family);
  game.content = content::AssetsContentGame::VideoBingos;
  game.size = 12;
  const auto address = stage.Portal().Get<localportal::BundleStore>().AddressOf("lucky_fair");
  Web.Fail(address, 404, 99);
  friends::presence::InvitedToPlayEvent invitation;
  invitation.set_game_id("Rummy");
  (*invitation.mutable_meta())["InternalId"] = "rummy";
  stage.Portal().Get<localportal::Presence>().Invite(Id("pili"), Me(), invitation);
  stage.Run(1_s);
  const auto counted = [this] {
    return stage.Scenes().FindComponent<portal::HUDView>()->property("friendNews").toInt();
  };
  EXPECT_EQ(counted(), 0);
  GoTo("BTN_AcceptInvite");
  stage.Shot("fetch?");
  EXPECT_TRUE(stage.Shows("12 MB"));
  GoTo("BTN_AcceptInvite");
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); });
  stage.Run(1_s);
  stage.Shot("not there");
  EXPECT_EQ(stage.Get<friends::PresenceSession>().GetInvitations().size(), 1u) << "a second try may do";
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  stage.Shot("it still waits");
  EXPECT_EQ(counted(), 1);

  Web.ClearSwitches();
  Web.Slow(address, 50'000);
  GoTo("BTN_FRIENDS");
  GoTo("BTN_AcceptFriend");
  stage.Shot("fetch it now?");
  stage.Click("BTN_AcceptFriend");
  stage.Run(1_s);
  stage.Shot("it comes");
  EXPECT_FALSE(IsGameOpen());
  stage.RunUntil([&] { return IsGameOpen(); });
  Send(portal::OnGameReady{"rummy"});
  stage.Run(1_s);
  stage.Shot("it is open");
  EXPECT_TRUE(stage.Get<friends::PresenceSession>().GetInvitations().empty());
  EXPECT_FALSE(stage.Find("FLD_FindFriend")) << "the sheet made room";
}

TEST_F(FriendsScreens, NobodyCoversTheCards) {
  Arrive("de");
  Befriend("amelie");
  std::optional<shell::News::Pause> round(std::in_place);
  ASSERT_TRUE(stage.Portal().Get<localportal::Companions>().OfferSeat(People().Named("amelie"), Me()));
  Graph().Ask(Id("carmen"), Me());
  stage.Run(10_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite"));
  round.reset();
  stage.Run(2_s);
  stage.Shot("above what is offered");
  EXPECT_TRUE(stage.Find("BTN_AcceptInvite"));
  round.emplace();
  stage.Run(2_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite")) << "the next round is dealt below it";
}

TEST_F(FriendsScreens, FriendshipWaitsForTheEndOfAMatch) {
  Arrive();
  stage.Get<tables::GroupService>().currentGroupId = "table-1";
  Send(portal::OnHideHUD{.hide = true});
  Graph().Ask(Id("carmen"), Me());
  stage.Run(10_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite"));
  stage.Get<tables::GroupService>().currentGroupId.clear();
  Send(portal::OnHideHUD{.hide = false});
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_AcceptInvite"); }, 10_s));
}

// Who reaches for "yes" just then would say it to somebody else.
TEST_F(FriendsScreens, TheNextOneWaitsBeforeTheyTakeTheSamePlace) {
  Arrive();
  Graph().Ask(Id("carmen"), Me());
  Graph().Ask(Id("ramon"), Me());
  const auto isAsked = [&] { return stage.Find("BTN_AcceptInvite") != nullptr; };
  stage.RunUntil(isAsked, 5_s);
  stage.RunUntil([&] { return !isAsked(); }, 20_s);
  stage.Run(4_s);
  EXPECT_FALSE(isAsked());
  stage.Run(3_s);
  EXPECT_TRUE(isAsked());
}

TEST_F(FriendsScreens, ASeatIsOfferedOnceAndNeverOverAnotherScreen) {
  Arrive();
  Befriend("amelie");
  auto& companions = stage.Portal().Get<localportal::Companions>();
  const auto& amelie = People().Named("amelie");
  stage.Get<core::INavigationService>().LoadScene("RankingScene");
  stage.Run(2_s);
  ASSERT_TRUE(companions.OfferSeat(amelie, Me()));
  stage.Run(5_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite"));
  stage.Run(60_s);
  GoTo("BTN_BackButton");
  stage.Run(5_s);
  stage.Shot("gone meanwhile");
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite")) << "she has given up";

  ASSERT_TRUE(companions.OfferSeat(amelie, Me()));
  stage.Run(3_s);
  EXPECT_TRUE(stage.Find("BTN_AcceptInvite"));
  stage.Run(16_s);
  stage.Portal().Stop();
  stage.Run(2_s);
  stage.Portal().Start();
  stage.Run(15_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite")) << "told again on a new line";
}

TEST_F(FriendsScreens, WhoWantsToBeLeftAloneIs) {
  Arrive("de");
  GoTo("BTN_FRIENDS");
  GoTo("BTN_FriendsSettings");
  stage.Shot("settings");
  auto& presence = stage.Portal().Get<localportal::Presence>();
  EXPECT_TRUE(presence.IsOnline(Me()));
  GoTo("TGL_InvisibleModeToggle");
  GoTo("TGL_BubblesToggle");
  EXPECT_FALSE(presence.IsOnline(Me()));
  GoTo("BTN_Back");
  GoTo("BTN_OutsideFriends");
  Graph().Ask(Id("carmen"), Me());
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite"));
}

TEST_F(FriendsScreens, WhoWasMetAtATableWaitsToBeAskedEvenTomorrow) {
  Arrive();
  PlayRummy();
  Meet("marco");
  Meet("pili");
  Arrive();  // the app starts anew
  friends::FacebookFriends::Keep({{"Amélie Laurent", People().Named("amelie").Facebook, ""}});
  GoTo("BTN_FRIENDS");
  GoTo("BTN_AddFriendPage");
  const auto faces = [&] {
    const auto all =
        engine::Scenes::AllIn<shell::AvatarDisplayOnceComponent>(stage.Scenes().Named("FriendsActivityScene"));
    return std::ranges::count_if(
        all, [](const auto* one) { return !qvariant_cast<QImage>(one->property("photo")).isNull(); });
  };
  EXPECT_TRUE(stage.RunUntil([&] { return faces() == 3; }, 5_s));
  stage.Shot("met");
  GoTo("BTN_AddMet");
  EXPECT_EQ(Graph().AskedBy(Me()).size(), 1u);
  stage.Run(7_s);  // until the notice with the name has gone
  EXPECT_NE(bool(stage.Shows("Abuela Pili")), bool(stage.Shows("Marco_77"))) << "nobody is asked twice";
  GoTo("BTN_AddFacebookFriend");
  EXPECT_EQ(Graph().AskedBy(Me()).size(), 2u);
  stage.Run(7_s);
  EXPECT_FALSE(stage.Shows("Amélie Laurent"));
}

// Where all play for themselves, people meet in the chat of their room. Some who write there sit elsewhere.
TEST_F(FriendsScreens, WhoWritesAtJogoDoBichoWasMet) {
  Arrive();
  Play(portal::liveops_api::GAME_TYPE_JOGO_DO_BICHO, "jogodobicho");
  auto& tables = stage.Portal().Get<localportal::Tables>();
  const auto table = tables.Open("table-1", "jogodobicho", {}, {})->Id();
  for (const char* one : {"marco", "pili"}) tables.SitDown(Id(one), table);
  stage.Get<tables::GroupService>().LocateCurrent(table, {});
  const std::string room = "jogodobicho.ROOM_jogodobicho:casuals";
  stage.Get<friends::ChatService>().Join(room);
  stage.Run(1_s);
  for (const char* one : {"pili", "santi"}) {
    localportal::Channels::Text text;
    text.set_body("¡Suerte!");
    stage.Portal().Get<localportal::Channels>().Post(*stage.Portal().Get<localportal::Accounts>().Find(Id(one)), room,
                                                     text, {});
  }
  stage.Run(1_s);
  const auto met = stage.Get<social::RecentlyPlayedWith>().Users();
  ASSERT_EQ(met.size(), 1u);
  EXPECT_EQ(met[0].UserName, People().Named("pili").Username);
}

TEST_F(FriendsScreens, TheWholeScreenChangesFriendships) {
  Arrive("de");
  for (const char* one : {"marco", "pili"}) Befriend(one);
  People().Go(Id("pili"), {.Game = "bingo", .Table = {}, .Room = {}});
  Graph().Ask(Id("santi"), Me());
  Graph().Ask(Id("ines"), Me());
  Graph().Blacklist(Me(), Id("carmen"));
  OpenScreen();
  stage.Shot("friends");
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite")) << "who asks is on the screen already";
  GoTo("BTN_Accept");
  EXPECT_EQ(Graph().FriendsOf(Me()).size(), 3u);
  GoTo("BTN_Decline");
  EXPECT_TRUE(Graph().WhoAsked(Me()).empty());
  GoTo("BTN_Delete");
  stage.Shot("sure?");
  GoTo("BTN_Success");
  EXPECT_EQ(Graph().FriendsOf(Me()).size(), 3u);
  GoTo("BTN_Delete");
  GoTo("BTN_Decline");
  EXPECT_EQ(Graph().FriendsOf(Me()).size(), 2u);

  stage.Type("FLD_Filter", "xyz");
  stage.Run(0.2_s);
  stage.Shot("nobody");
  EXPECT_TRUE(stage.Shows("Hier heißt niemand so."));
  for (int i = 0; i < 3; ++i) stage.Press(Qt::Key_Backspace);
  GoTo("TAB_Blocked");
  stage.Shot("blocked");
  GoTo("BTN_RemoveBlacklist");
  EXPECT_TRUE(Graph().BlacklistOf(Me()).empty());
  GoTo("TAB_All");
  GoTo("BTN_AddFriend");
  stage.Type("FLD_NewFriend", People().Named("lola").Username);
  stage.Shot("ask");
  GoTo("BTN_RequestFriendship");
  EXPECT_EQ(Graph().AskedBy(Me()), std::vector{Id("lola")});

  GoTo("BTN_Message");
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::NewMessageScene));
  GoTo("BTN_ClosePopup");
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::FriendsScene));
  GoTo("IMG_Outline");
  EXPECT_TRUE(stage.IsOpen("ProfileScene"));
  GoTo("BTN_Close");
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::FriendsScene)) << "back to the list";
  GoTo("BTN_ClosePopup");
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::FriendsScene));
}

// The rows move up at each answer.
TEST_F(FriendsScreens, ASecondTapAnswersNobodyElse) {
  Arrive();
  for (const char* one : {"santi", "ines"}) Graph().Ask(Id(one), Me());
  OpenScreen();
  const auto waiting = [&] { return Graph().WhoAsked(Me()).size(); };
  const auto touchFirst = [&] {
    stage.Scenes()
        .Named(core::SceneUtils::FriendsScene)
        ->Tell({engine::Gesture::Kind::Select, QStringLiteral("BTN_Decline"), 1});
  };
  touchFirst();
  stage.RunUntil([&] { return waiting() == 1u; });
  stage.Run(0.1_s);
  touchFirst();
  stage.Run(1_s);
  EXPECT_EQ(waiting(), 1u);
  touchFirst();
  stage.Run(1_s);
  EXPECT_EQ(waiting(), 0u);
}

// However many friends there are, only those in view cost anything.
TEST_F(FriendsScreens, AThousandFriendsAreAsLightAsTen) {
  Arrive();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  auto& database = stage.Portal().Get<localportal::Database>();
  Befriend("pili");
  database.Together([&] {
    for (int i = 1001; i < 2000; ++i) {  // as they are after years
      const int64_t one = accounts.Create("Vecino " + std::to_string(i), false).Id;
      for (const auto& [who, other] : {std::pair(one, Me()), std::pair(Me(), one)})
        database.Run("INSERT INTO bonds (bond, who, other) SELECT bond, ?, ? FROM bonds WHERE who = ? LIMIT 1",
                     {who, other, Id("pili")});
    }
  });
  Arrive();
  stage.RunUntil([&] { return stage.Get<friends::PresenceSession>().GetFriends().size() == 1000; });
  GoTo("BTN_FRIENDS");
  stage.Type("FLD_FindFriend", "vecino");
  auto* sheet = stage.Scenes().FindComponent<social::FriendsActivityController>();
  auto* rows = sheet->property("rows").value<shell::ScrollRows*>();
  ASSERT_GT(rows->Count(), 999);
  rows->SetScrollPosition(rows->Count() - 1);
  stage.Run(0.3_s);
  stage.Shot("last");
  EXPECT_TRUE(stage.Shows("Vecino 1999"));
  int made = 0;
  const std::function<void(QQuickItem*)> count = [&](QQuickItem* item) {
    made += item->property("cell").isValid();
    for (auto* child : item->childItems()) count(child);
  };
  count(sheet->Holder());
  EXPECT_LT(made, 25);
}
