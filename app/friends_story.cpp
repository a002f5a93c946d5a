// Friends in the whole app: the way to their tables, from wherever the player is, and theirs to the player's.
#include "localportal/social/companions.h"
#include "localportal/social/friendships.h"
#include "localportal/social/presence.h"
#include "localportal/tables/tables.h"
#include "localportal/websockets.h"
#include "portal/lobby/hubs/blocking_screen_controller.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "social/friends/friend_joining.h"
#include "social/friends/receive_invite_popup_controller.h"
#include "social/people/among_people.h"
#include "tables/frame/game_controller.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

struct FriendsTogether : social::AmongPeople {
  using Table = localportal::Table;

  localportal::Companions& Them() { return stage.Portal().Get<localportal::Companions>(); }
  // A friend waits at a table for four.
  Table& Wait(const std::string& resident, bool isPrivate = false, const std::string& game = "rummy") {
    if (!Graph().AreFriends(Me(), Id(resident))) Befriend(resident);
    const auto& presets = localportal::GameKind::Named(game)->Presets();
    auto preset = std::ranges::find(presets, 4, &localportal::Preset::Seats);
    if (preset == presets.end()) preset = presets.begin();
    localportal::group::GroupOptions options;
    options.set_private_(isPrivate);
    auto meta = preset->Meta;
    meta["@room_id"] = game + ":casuals";
    auto& tables = stage.Portal().Get<localportal::Tables>();
    auto* table = tables.Open("table of " + resident, game, meta, options);
    tables.SitDown(Id(resident), table->Id());
    stage.Run(1_s);
    return *table;
  }
  void Offer(const std::string& resident, Table& table) {
    friends::presence::InvitedToPlayEvent invitation;
    invitation.set_game_id(table.GameId());
    invitation.set_group_id(table.Id());
    (*invitation.mutable_meta())["PresetId"] = table.Has().Id;
    (*invitation.mutable_meta())["GroupPosition"] = "1";
    stage.Portal().Get<localportal::Presence>().Invite(Id(resident), Me(), invitation);
    stage.Run(2_s);
  }
  // … at whose table a seat costs chips.
  void JoinFriend() {
    GoTo("BTN_FRIENDS");
    GoTo("BTN_JoinFriend");
    GoTo("BTN_Success");
  }
  // Another portal need not keep the seat that a friend was offered.
  void KeepNoSeat() { stage.Portal().Get<localportal::Database>().Run("DELETE FROM invitations"); }
  int SeatAt(Table& table) { return table.SeatOf(std::to_string(Me())); }
  // … where the table may be closed by now.
  bool HasSeatAtTableOf(const std::string& resident) {
    auto* table = stage.Portal().Get<localportal::Tables>().Find("table of " + resident);
    return table && SeatAt(*table) >= 0;
  }
  void ArriveAt(Table& table, const std::string& scene = "RummyScene") {
    stage.RunUntil([&] { return SeatAt(table) >= 0 && stage.IsOpen(scene); }, 30_s);
    stage.Run(2_s);
    EXPECT_EQ(stage.Get<tables::GroupService>().currentGroupId, table.Id());
  }
};

}  // namespace

TEST_F(FriendsTogether, ANewcomerIsNotAlone) {
  People().Wake();
  Arrive();
  Graph().Ask(Id("pili"), Me());
  stage.Run(5_s);
  stage.Shot("greeted");
  GoTo("BTN_FRIENDS");
  stage.Shot("first friends");
  for (const char* section : {"Solicitudes de amistad", "Conectados", "Desconectados"})
    EXPECT_TRUE(stage.Shows(section));
  EXPECT_TRUE(stage.Find("BTN_JoinFriend"));
}

TEST_F(FriendsTogether, OneIsFollowedToTheTableAndAnotherCallsFromThere) {
  Arrive();
  auto& first = Wait("carmen");
  JoinFriend();
  stage.Shot("on the way");
  ArriveAt(first);
  stage.Shot("beside a friend");

  auto& second = Wait("heike");
  ASSERT_TRUE(Them().OfferSeat(People().Named("heike"), Me()));
  stage.Run(2_s);
  stage.Shot("another calls");
  const auto* bubble = stage.Scenes().FindComponent<social::ReceiveInvitePopupController>();
  ASSERT_TRUE(bubble);
  EXPECT_LT(bubble->property("tail").toReal(), 0) << "it points at a button that lies below the table";
  GoTo("BTN_AcceptInvite");
  stage.Shot("leave?");
  if (stage.Find("BTN_Success")) GoTo("BTN_Success");
  ArriveAt(second);
  stage.Shot("beside the other");
  EXPECT_FALSE(HasSeatAtTableOf("carmen"));
  EXPECT_FALSE(stage.Find("BTN_AcceptInvite"));
}

// The lobby has one already.
TEST_F(FriendsTogether, OnlyOneWheelTurnsWhileASeatIsTaken) {
  Arrive();
  stage.Portal().Switches().Delay(rpc::Grouping::Join::Path, 2);
  const auto takeSeat = [&](Table& table) {
    EXPECT_TRUE(stage.RunUntil([&] { return bool(stage.Shows("Un momento…")); }, 10_s));
    stage.Run(1_s);
    stage.Shot("on the way");
    EXPECT_FALSE(stage.Scenes().FindComponent<portal::BlockingScreenController>()->property("hasSpinner").toBool());
    ArriveAt(table);
  };
  auto& joined = Wait("carmen");
  JoinFriend();
  takeSeat(joined);
  auto& offered = Wait("heike");
  ASSERT_TRUE(Them().OfferSeat(People().Named("heike"), Me()));
  stage.Run(2_s);
  GoTo("BTN_AcceptInvite");
  if (stage.Find("BTN_Success")) GoTo("BTN_Success");
  takeSeat(offered);
}

TEST_F(FriendsTogether, OneIsFollowedFromATableIntoAnotherGame) {
  Arrive();
  auto& first = Wait("carmen");
  JoinFriend();
  ArriveAt(first);
  auto& second = Wait("heike", false, "tute");
  ASSERT_TRUE(Them().OfferSeat(People().Named("heike"), Me()));
  stage.Run(2_s);
  GoTo("BTN_AcceptInvite");
  if (stage.Find("BTN_Success")) GoTo("BTN_Success");
  ArriveAt(second, "TuteScene");
  stage.Shot("in another game");
  EXPECT_FALSE(HasSeatAtTableOf("carmen"));
  EXPECT_FALSE(stage.IsOpen("RummyScene"));
}

TEST_F(FriendsTogether, NobodySitsDownBesideAFriendBeforeTheyKnowThePrice) {
  Arrive("de");
  auto& table = Wait("carmen");
  stage.Portal().Switches().Delay(rpc::Grouping::Locate::Path, 3);
  GoTo("BTN_FRIENDS");
  GoTo("BTN_JoinFriend");
  stage.Shot("on the way");
  EXPECT_TRUE(stage.Touchable().empty()) << "nothing else can be begun";
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 10_s);
  stage.Run(0.5_s);
  stage.Shot("the stake");
  EXPECT_TRUE(stage.Shows("Einsatz: "));
  GoTo("BTN_Decline");
  stage.Run(5_s);
  EXPECT_EQ(SeatAt(table), -1);
  EXPECT_FALSE(stage.Touchable().empty());

  Wait("pili", false, "jogodobicho");
  auto& poker = Wait("heike", false, "poker");
  for (const auto& [host, answer] : {std::pair{"pili", "BTN_Decline"}, {"heike", "BTN_Success"}}) {
    stage.Get<social::FriendJoining>().Join(std::to_string(Id(host)));
    stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 10_s);
    stage.Run(0.5_s);
    stage.Shot("chips for a seat");
    EXPECT_TRUE(stage.Shows("mindestens"));
    GoTo(answer);
  }
  ArriveAt(poker, "PokerTable");
}

// Bingo's line breaks while the stake is asked for: its question and ours lie one over the other.
TEST_F(FriendsTogether, AnotherQuestionLeavesTheirsOpen) {
  Enter(portal::LinkToGame("bingo"), "de");
  stage.RunUntil([&] { return stage.Get<friends::PresenceSession>().IsReady(); });
  stage.Run(3_s);
  auto& table = Wait("carmen");
  stage.Get<social::FriendJoining>().Join(std::to_string(Id("carmen")));
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Shows("Einsatz: "); }, 10_s));
  stage.Run(1_s);
  stage.Portal().Get<localportal::WebSockets>().CutAll();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Shows("Neu verbinden"); }, 60_s));
  stage.Run(1_s);
  stage.Shot("the line is lost");
  GoTo("BTN_Success");
  stage.Run(2_s);
  stage.Shot("and the stake is still asked for");
  ASSERT_TRUE(stage.Shows("Einsatz: "));
  ASSERT_TRUE(stage.Find("BTN_Decline"));
  GoTo("BTN_Decline");
  stage.Run(2_s);
  EXPECT_FALSE(stage.Touchable().empty());
  EXPECT_EQ(SeatAt(table), -1);
}

TEST_F(FriendsTogether, ATableThatIsTooDearCostsNoSeat) {
  Arrive();
  auto& table = Wait("carmen");
  JoinFriend();
  ArriveAt(table);
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  stage.Get<profile::UserSessionData>().Chips = *accounts.Pay(Me(), 10 - accounts.Find(Me())->Chips);
  Wait("heike", false, "poker");
  stage.Get<social::FriendJoining>().Join(std::to_string(Id("heike")));
  stage.Run(3_s);
  stage.Shot("too dear");
  EXPECT_TRUE(stage.Shows("No tienes fichas suficientes para esta mesa."));
  EXPECT_FALSE(stage.Find("BTN_Decline")) << "nobody is asked to leave for nothing";
  EXPECT_GE(SeatAt(table), 0);
}

// After a restart a match of the same game still waits: its lobby, on the way to the friend, doesn't offer it again.
TEST_F(FriendsTogether, OneIsFollowedAwayFromAnOldSeat) {
  Arrive();
  auto& first = Wait("carmen");
  JoinFriend();
  ArriveAt(first);
  for (const char* other : {"pili", "marco"}) stage.Portal().Get<localportal::Tables>().SitDown(Id(other), first.Id());
  stage.RunUntil([&] { return !first.IsGathering(); });  // only a match costs its stake
  stage.Restart();
  Arrive();
  if (stage.Find("BTN_Decline")) GoTo("BTN_Decline");
  auto& second = Wait("heike");
  stage.Get<social::FriendJoining>().Join(std::to_string(Id("heike")));
  const auto isAsked = [&] { return stage.IsOpen("QuestionScene"); };
  stage.RunUntil(isAsked, 10_s);
  stage.Run(0.5_s);
  GoTo("BTN_Success");  // the stake
  stage.RunUntil(isAsked, 10_s);
  stage.Run(0.5_s);
  stage.Shot("the old seat");
  EXPECT_GE(SeatAt(first), 0);
  stage.Portal().Switches().Delay(rpc::Grouping::Join::Path, 4);
  GoTo("BTN_Success");
  bool isOfferedAgain = false;
  stage.RunUntil(
      [&] {
        isOfferedAgain |= stage.IsOpen("QuestionScene");
        return SeatAt(second) >= 0;
      },
      30_s);
  EXPECT_FALSE(isOfferedAgain);
  ArriveAt(second);
  stage.Shot("beside the other");
  EXPECT_FALSE(HasSeatAtTableOf("carmen"));
}

TEST_F(FriendsTogether, AGameThatIsNotBuiltCostsNoSeat) {
  Arrive();
  auto& table = Wait("carmen");
  JoinFriend();
  ArriveAt(table);
  Befriend("heike");
  friends::presence::InvitedToPlayEvent invitation;
  invitation.set_game_id("Tombola");
  (*invitation.mutable_meta())["InternalId"] = "tombola";
  stage.Portal().Get<localportal::Presence>().Invite(Id("heike"), Me(), invitation);
  stage.Run(2_s);
  GoTo("BTN_AcceptInvite");
  stage.Shot("not built");
  EXPECT_FALSE(stage.Find("BTN_Decline")) << "nobody is asked to leave for nothing";
  EXPECT_GE(SeatAt(table), 0);
  EXPECT_TRUE(stage.IsOpen("RummyScene"));
}

TEST_F(FriendsTogether, ATableWithoutAFreeSeatCostsNoSeat) {
  Arrive();
  auto& table = Wait("carmen");
  JoinFriend();
  ArriveAt(table);
  auto& other = Wait("heike");
  ASSERT_TRUE(Them().OfferSeat(People().Named("heike"), Me()));
  stage.Run(2_s);
  KeepNoSeat();
  for (const char* guest : {"paco", "pili", "marco"})
    stage.Portal().Get<localportal::Tables>().SitDown(Id(guest), other.Id());
  ASSERT_EQ(other.FreeSeats(), 0);
  GoTo("BTN_AcceptInvite");
  stage.Shot("no seat there");
  EXPECT_TRUE(stage.IsOpen("InGameInvitePopupScene"));
  EXPECT_FALSE(stage.Find("BTN_Decline")) << "nobody is asked to leave for nothing";
  EXPECT_GE(SeatAt(table), 0);
}

TEST_F(FriendsTogether, ATableThatFillsWhileOneIsAskedCostsNoSeat) {
  Arrive();
  auto& table = Wait("carmen");
  JoinFriend();
  ArriveAt(table);
  for (const char* guest : {"paco", "pili", "marco"})
    stage.Portal().Get<localportal::Tables>().SitDown(Id(guest), table.Id());
  stage.Run(5_s);
  auto& other = Wait("heike");
  stage.Get<social::FriendJoining>().Join(std::to_string(Id("heike")));
  stage.Run(2_s);
  GoTo("BTN_Success");  // the stake
  stage.Run(1_s);
  stage.Shot("leave?");
  for (const char* guest : {"grace", "marco", "moira"})
    stage.Portal().Get<localportal::Tables>().SitDown(Id(guest), other.Id());
  ASSERT_EQ(other.FreeSeats(), 0);
  GoTo("BTN_Success");
  stage.Run(5_s);
  stage.Shot("full by now");
  EXPECT_EQ(stage.Get<tables::GroupService>().currentGroupId, table.Id());
}

TEST_F(FriendsTogether, APrivateTableWithoutAnInvitationCostsNoSeat) {
  Arrive();
  auto& table = Wait("carmen");
  JoinFriend();
  ArriveAt(table);
  Wait("heike", true);
  stage.Portal().Switches().Delay(rpc::Grouping::Watch::Path, 3);
  stage.Get<social::FriendJoining>().Join(std::to_string(Id("heike")));
  stage.Run(4_s);
  stage.Shot("a private table");
  EXPECT_TRUE(stage.Shows("Aquí solo se sientan los invitados."));
  EXPECT_FALSE(stage.Find("BTN_Decline")) << "nobody is asked to leave for nothing";
  EXPECT_GE(SeatAt(table), 0);
}

// A touch on a face at the table tells who it is, and the game goes on below.
TEST_F(FriendsTogether, AFaceAtTheTableTellsWhoItIs) {
  Arrive();
  auto& table = Wait("carmen");
  JoinFriend();
  ArriveAt(table);
  const auto touch = [&](int seat) {
    GoTo("SEAT_" + std::to_string(seat));
    stage.Run(1_s);
  };
  touch(table.SeatOf(std::to_string(Id("carmen"))));
  stage.Shot("carmen");
  EXPECT_TRUE(stage.IsOpen("UserSheetScene"));
  GoTo("BTN_Like");
  GoTo("BTN_ShowProfile");
  stage.Run(1_s);
  stage.Shot("her profile");
  GoTo("BTN_Close");
  GoTo("BTN_SendMessage");
  stage.Run(1_s);
  stage.Shot("a letter");
  GoTo("BTN_ClosePopup");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("UserSheetScene")) << "back to her";
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("UserSheetScene"));

  touch(SeatAt(table));
  stage.Shot("own profile");
  GoTo("BTN_AvatarBazaar");
  stage.Run(2_s);
  stage.Shot("wardrobe");
  EXPECT_GE(SeatAt(table), 0) << "nobody is torn from a table";
}

// Games that are not built say so, and the friend can be followed elsewhere.
TEST_F(FriendsTogether, AFriendAtBingoIsVisited) {
  Arrive();
  Befriend("lola");
  People().Go(Id("lola"), {.Game = "bingo", .Table = {}, .Room = {}});
  stage.Run(1_s);
  GoTo("BTN_FRIENDS");
  GoTo("BTN_JoinFriend");
  stage.Run(3_s);
  stage.Shot("bingo");
}

// Only bingo's server knows whether they may enter the friend's room. By then the seat would be lost.
TEST_F(FriendsTogether, ABingoRoomThatMayBeClosedCostsNoSeatUnasked) {
  Arrive("de");
  auto& table = Wait("carmen");
  JoinFriend();
  ArriveAt(table);
  Befriend("lola");
  ASSERT_TRUE(People().Go(Id("lola"), {.Game = "bingo", .Table = "206", .Room = "206"}));
  stage.Run(1_s);
  const auto follow = [&] {
    stage.Get<social::FriendJoining>().Join(std::to_string(Id("lola")));
    stage.Run(2_s);
    ASSERT_TRUE(stage.Shows("nur für VIPs"));
  };
  follow();
  stage.Shot("there all the same?");
  GoTo("BTN_Decline");
  stage.Run(3_s);
  EXPECT_GE(SeatAt(table), 0);
  EXPECT_TRUE(stage.IsOpen("RummyScene"));

  follow();
  for (const char* guest : {"paco", "pili", "marco"})
    stage.Portal().Get<localportal::Tables>().SitDown(Id(guest), table.Id());
  stage.Run(10_s);
  GoTo("BTN_Success");
  stage.Shot("the match has begun");
  ASSERT_TRUE(stage.Shows("Einsatz wäre verloren")) << "leaving cost nothing when they were asked";
  GoTo("BTN_Decline");
  EXPECT_GE(SeatAt(table), 0);

  follow();
  GoTo("BTN_Success");
  GoTo("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("BingoMobile"); }, 30_s)) << "asked once about each";
}

// Whoever says that they leave stands on all hands at once.
TEST_F(FriendsTogether, ABingoRoomThatMayBeClosedCostsNoHandAtBlackjack) {
  Enter(portal::LinkToGame("blackjack"), "de");
  stage.RunUntil([&] { return stage.Get<friends::PresenceSession>().IsReady(); });
  Befriend("lola");
  ASSERT_TRUE(People().Go(Id("lola"), {.Game = "bingo", .Table = "206", .Room = "206"}));
  const auto isInHand = [&] { return !stage.Scenes().FindComponent<tables::GameController>()->Loss().empty(); };
  while (!isInHand()) {  // a blackjack is over at once
    stage.RunUntil([&] { return stage.Find("BTN_START"); });
    GoTo("BTN_START");
    stage.Run(3_s);
  }
  stage.Get<social::FriendJoining>().Join(std::to_string(Id("lola")));
  stage.Run(2_s);
  stage.Shot("in the middle of a hand");
  ASSERT_TRUE(stage.Shows("nur für VIPs"));
  GoTo("BTN_Decline");
  stage.Run(3_s);
  EXPECT_TRUE(isInHand());
}

TEST_F(FriendsTogether, WhoComesTooLateTakesAnotherSeat) {
  Arrive("de");
  auto& table = Wait("carmen");
  ASSERT_TRUE(Them().OfferSeat(People().Named("carmen"), Me()));
  stage.Run(2_s);
  stage.Shot("a seat");
  KeepNoSeat();
  for (uint32_t seat = 1; seat < 4; ++seat) {  // whichever was offered, one stays free
    auto* tables = &stage.Portal().Get<localportal::Tables>();
    const auto invitation = stage.Get<friends::PresenceSession>().GetInvitations().at(0);
    if (invitation.GroupPosition == int(seat)) tables->SitDown(Id("paco"), table.Id(), seat);
  }
  GoTo("BTN_FRIENDS");
  GoTo("BTN_AcceptFriend");
  stage.Shot("which seat");
  EXPECT_TRUE(stage.Shows("Einsatz"));
  GoTo("BTN_Success");
  stage.RunUntil([&] { return stage.IsOpen("InGameInvitePopupScene"); }, 30_s);
  stage.Run(1_s);
  stage.Shot("taken");
  EXPECT_TRUE(stage.Shows("Anderer Platz"));
  GoTo("BTN_Success");
  ArriveAt(table);
}

TEST_F(FriendsTogether, AnInvitationTellsWhatIsPlayedAndForHowMuch) {
  Arrive("de");
  const struct {
    const char *Friend, *Game, *Told;
  } cases[] = {{"heike", "poker", "mindestens 1.000"}, {"carmen", "tute", "Runden"}};
  GoTo("BTN_FRIENDS");
  for (const auto& [resident, game, told] : cases) {
    Offer(resident, Wait(resident, false, game));
    GoTo("BTN_AcceptFriend");
    stage.Run(1_s);
    stage.Shot(game);
    EXPECT_TRUE(stage.Shows(told));
    GoTo("BTN_Decline");
  }
}

// … and while they read it, their friend calls from another table.
TEST_F(FriendsTogether, NobodySitsDownForTheStakeOfAnotherTable) {
  Arrive("de");
  auto& first = Wait("carmen");
  auto& second = Wait("heike", false, "tute");
  for (const char* yes : {"BTN_AcceptInvite", "BTN_Success"}) {
    Offer("carmen", first);
    if (!stage.Find(yes)) {
      GoTo("BTN_FRIENDS");
      GoTo("BTN_AcceptFriend");
    }
    Offer("carmen", second);
    GoTo(yes);
    stage.Run(1_s);
    stage.Shot("its stake");
    EXPECT_TRUE(stage.IsOpen("QuestionScene"));
    GoTo("BTN_Decline");
  }
}

TEST_F(FriendsTogether, NobodySitsDownWithoutTheStake) {
  Arrive("de");
  auto& table = Wait("carmen");
  ASSERT_TRUE(Them().OfferSeat(People().Named("carmen"), Me()));
  stage.Run(2_s);
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.Pay(Me(), 1 - accounts.Find(Me())->Chips);
  GoTo("BTN_AcceptInvite");
  stage.RunUntil([&] { return stage.IsOpen("InGameInvitePopupScene"); }, 30_s);
  stage.Run(1_s);
  stage.Shot("too poor");
  EXPECT_TRUE(stage.Shows("nicht genug Chips"));
  EXPECT_EQ(SeatAt(table), -1);
  GoTo("BTN_Success");
  EXPECT_TRUE(stage.Get<friends::PresenceSession>().GetInvitations().empty());
}

TEST_F(FriendsTogether, AnInvitedFriendSitsDownAtThePlayersTable) {
  Arrive();
  auto& table = Wait("carmen", true);
  table.Admit(Me());
  JoinFriend();
  ArriveAt(table);
  Befriend("pili");
  People().Go(Id("pili"), {});
  stage.Run(1_s);
  GoTo("BTN_Invite");
  stage.Shot("whom?");
  People().Wake();
  GoTo("BTN_InviteFriend");
  stage.RunUntil([&] { return table.SeatOf(std::to_string(Id("pili"))) >= 0; }, 10_s);
  stage.Run(1_s);
  stage.Shot("here she is");
}
