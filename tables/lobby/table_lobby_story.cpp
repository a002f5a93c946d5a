// The lobby of a table game on the real screen, against the portal's own tables and people.
#include <gmock/gmock.h>

#include "core/configuration/remote_config_service.h"
#include "core/storage/player_pref_service.h"
#include "core/table_lobby.h"
#include "engine/doors/remote_values.h"
#include "localportal/liveops/content.h"
#include "localportal/social/friendships.h"
#include "localportal/social/presence.h"
#include "localportal/tables/hosts.h"
#include "localportal/tracking/tracking.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/game/lobby.rpc.h"
#include "quillongames/api/game/rooms/rooms.rpc.h"
#include "quillongames/events/veltrajuegos/game/events.pb.h"
#include "rules/refusals.h"
#include "tables/frame/game_on_stage.h"
#include "tables/frame/table_friends.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/lobby/rooms_flow.h"
#include "tables/lobby/rummy_on_stage.h"
#include "tables/lobby/shared_data.h"
#include "tables/lobby/table_lobby_on_stage.h"
#include "telemetry/start.h"

using namespace stage::literals;
using namespace tables;
using core::SceneUtils;
using engine::Status;

namespace {

const Introduces<quillongames::api::game::rummy::MatchDescriptor> rummy(RecordOfRummy(), ChoiceOfRummy);

}  // namespace

// Whoever signs up after a first game has a new bar, which hears of everything after the lobby does.
TEST_F(TableLobby, IsLeftOnceEverybodyKnowsThatItIsClosed) {
  stage.Get<ManageScenes>();
  Open();
  struct : engine::Owner {
  } bar;
  std::vector<std::string> heard;
  auto& bus = stage.Get<core::UiBus>();
  bus.On<portal::OnGameClosed>(&bar, [&](const auto&) { heard.push_back("closed"); });
  bus.On<portal::OnGameExited>(&bar, [&](const auto&) { heard.push_back("exited"); });
  bus.Send(portal::OnGameClosed{});
  stage.Run(0.1_s);
  EXPECT_THAT(heard, testing::ElementsAre("closed", "exited"));
}

TEST_F(TableLobby, SeatsANewcomerWithinSeconds) {
  Open();
  stage.Shot("lobby");
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  EXPECT_GE(Table().members_size(), 2);
  EXPECT_EQ(stage.Get<SharedData>().PresetId, Table().meta().at("room_id"));
  EXPECT_LE(stage.Get<SharedData>().selectedBet, 1'000u);

  // Back, the lobby stands again and the seat is free.
  const auto table = Table().id();
  stage.Get<core::ITableLobby>().UnloadGameJoinLobbies("rummy", {});
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::LobbiesScene) && !stage.IsOpen("ProbeScene"); }, 5_s);
  stage.Run(1_s);
  EXPECT_EQ(stage.Get<GroupService>().currentGroupId, "");
  EXPECT_FALSE(stage.Get<core::PlayerPrefService>().HasKey("InGameFlag"));
}

TEST_F(TableLobby, IsOneVisitWithItsTables) {
  using namespace quillongames::events::veltrajuegos::game;
  telemetry::Start();
  SignIn();
  Open();
  stage.Click("BTN_Play");  // at once: the statistics have not heard of the visit yet
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  stage.Get<core::ITableLobby>().UnloadGameJoinLobbies("rummy", {});
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::LobbiesScene) && !stage.IsOpen("ProbeScene"); }, 5_s);
  stage.Run(3_s);
  const auto count = [&](const auto& told) {
    return std::ranges::count_if(
        told, [&](const auto& event) { return event.game_id() == "rummy" && event.player_id() == Me; });
  };
  EXPECT_EQ(count(localportal::Tracked<ClientDisconnectedEvent>(stage.Portal())), 0);
  stage.Scenes().Unload(SceneUtils::LobbiesScene);
  stage.Run(3_s);
  EXPECT_EQ(count(localportal::Tracked<ClientConnectedEvent>(stage.Portal())), 1);
  EXPECT_EQ(count(localportal::Tracked<ClientDisconnectedEvent>(stage.Portal())), 1);
}

TEST_F(TableLobby, CardsTurnAndRememberWhatWasChosen) {
  Open();
  stage.Click("BTN_Turn");
  stage.Run(0.5_s);
  stage.Shot("turned");
  stage.Click("BTN_Next");
  stage.Run(0.2_s);
  EXPECT_TRUE(stage.Shows("One round"));
  stage.Click("BTN_TurnBack");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find("BTN_TurnBack"));
  stage.Click("BTN_Turn");
  stage.Run(0.5_s);
  stage.Click("BTN_Turn");  // "Done"
  stage.Run(0.25_s);
  stage.Click("BTN_Play");  // has come there
  stage.Run(6_s);
  EXPECT_FALSE(stage.Find("BTN_TurnBack"));
  EXPECT_FALSE(IsAtTable());
}

TEST_F(TableLobby, ShowsRoomsAndTheirTables) {
  Pay(20'000'000);
  Open();
  stage.Click("BTN_Rooms");
  stage.Run(2_s);
  stage.Shot("rooms");
  stage.Click("BTN_Room");  // the last is for dear stakes
  stage.Run(1_s);
  stage.Shot("dear");
  stage.Click("BTN_Success");
  stage.Run(6_s);
  stage.Shot("tables");
  stage.Click("BTN_NewTable");
  stage.Run(1_s);
  stage.Shot("new table");
  stage.Click("BTN_Make");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  EXPECT_EQ(Table().meta().at("@room_id"), "rummy:vip");

  stage.Get<ManageScenes>().UnloadGameJoinLobbies();
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::LobbiesScene); }, 5_s);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("BTN_NewTable"));  // back in the room
}

TEST_F(TableLobby, OffersNobodyToWatchAMatchThatTheyHaveLeft) {
  static_cast<engine::PlayRemoteValues&>(stage.Get<engine::RemoteValues>()).Given =
      engine::Result<engine::RemoteValues::Answer>::Success({R"({"spectate_game": {"rummy": true}})", "Remote"});
  stage.Get<core::RemoteConfigService>().FetchRemoteConfigs();
  quillongames::api::game::rummy::MatchDescriptor match;
  match.mutable_options()->set_max_members(2);
  match.mutable_started_at()->set_seconds(1);
  rooms::GroupsResponse tables;
  auto& table = *tables.add_results();
  table.mutable_match_descriptor()->PackFrom(match);
  table.mutable_options()->set_spectators(true);
  table.add_members()->set_player_id(Me);
  stage.Portal().On<rpc::Rooms::Groups>([&](const auto&, const auto&) { return tables; });
  Open();
  auto* flow = engine::Scenes::FindIn<RoomsFlow>(stage.Scenes().Named(SceneUtils::LobbiesScene));
  for (const bool hasLeft : {false, true}) {
    table.mutable_members(0)->set_ghost(hasLeft);
    flow->GoToRoom(PublicRoom("rummy:casuals", "casuals"));
    stage.Run(1_s);
    EXPECT_EQ(stage.Find("BTN_Watch") != nullptr, !hasLeft);
  }
}

// The finger was on its way to what lay there before.
TEST_F(TableLobby, NobodySitsDownAtATableThatHasJustComeUnderTheFinger) {
  Pay(20'000'000);
  Open();
  engine::Scenes::FindIn<RoomsFlow>(stage.Scenes().Named(SceneUtils::LobbiesScene))
      ->GoToRoom(PublicRoom("rummy:casuals", "casuals"));
  stage.RunUntil([&] { return stage.Find("BTN_Join"); }, 20_s);
  stage.Click("BTN_Join");
  stage.Run(2_s);
  EXPECT_FALSE(IsAtTable());
  stage.Click("BTN_Join");
  EXPECT_TRUE(stage.RunUntil([&] { return IsAtTable(); }, 5_s));
}

TEST_F(TableLobby, ADoubleTouchOnARoomTakesNoSeatThere) {
  Pay(20'000'000);
  Open();
  stage.Click("BTN_Rooms");
  stage.Run(2_s);
  for (auto* room : engine::Scenes::AllIn<engine::Control>(stage.Scenes().Named(SceneUtils::LobbiesScene)))
    if (room->objectName() == "BTN_Room" && room->isVisible()) {
      auto* name = new QQuickItem(room);
      name->setObjectName("first room");
      name->setPosition({room->width() / 4, room->height() / 2});
      stage.DoubleClick("first room");
      break;
    }
  stage.Run(3_s);
  EXPECT_TRUE(stage.Find("BTN_NewTable"));
  EXPECT_FALSE(IsAtTable());
}

TEST_F(TableLobby, FriendsMeetInAPrivateRoom) {
  Open();
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  stage.Click("BTN_CreatePrivate");
  stage.Run(0.5_s);
  NameRoom();
  stage.Shot("private");
  stage.Click("BTN_EnterPrivate");
  stage.Run(2_s);
  stage.Shot("den");
  EXPECT_TRUE(stage.Shows("The den"));
  stage.Click("BTN_Back");
  stage.Click("BTN_JoinPrivate");
  stage.Run(0.5_s);
  stage.Type("FLD_RoomName", "the DEN");
  stage.Type("FLD_RoomPassword", "sesam");
  stage.Click("BTN_EnterPrivate");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("BTN_EnterPrivate"));
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("ERROR_CODE_INVALID_LOGIN")));
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Rooms::Login>().size(), 1u) << "the portal counts guesses";
  stage.Type("FLD_RoomPassword", "e");
  stage.Portal().Switches().Fail(rpc::Rooms::Login::Path, Status::Unavailable, 6);
  stage.Run(4_s);
  stage.Click("BTN_EnterPrivate");
  stage.Run(6_s);
  stage.Shot("dead line");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("LOADER_CONNECTION_PROBLEMS_DESCRIPTION")));
  stage.Click("BTN_EnterPrivate");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("The den"));
  EXPECT_TRUE(stage.Find("BTN_NewTable"));  // inside
}

TEST_F(TableLobby, CallsARoomThatIsNewerThanTheAppByItsOwnName) {
  auto& rooms = localportal::GameKind::All().at("rummy").Rooms;
  rooms.push_back("lisboa");
  Open();
  struct : engine::Owner {
  } chat;
  std::vector<std::string> heard;
  stage.Get<core::UiBus>().On<OnRoomOpened>(&chat, [&](const auto& room) { heard.push_back(room.roomName); });
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  stage.Shot("rooms");
  EXPECT_TRUE(stage.Shows("lisboa"));
  engine::Scenes::FindIn<RoomsFlow>(stage.Scenes().Named(SceneUtils::LobbiesScene))
      ->GoToRoom(PublicRoom("rummy:lisboa", "lisboa"));
  stage.Run(1_s);
  stage.Shot("tables");
  EXPECT_TRUE(stage.Shows("lisboa"));
  stage.Click("BTN_NewTable");
  stage.Run(1_s);
  stage.Click("BTN_Make");
  EXPECT_TRUE(stage.RunUntil([&] { return IsAtTable(); }, 5_s));
  EXPECT_THAT(heard, testing::ElementsAre("lisboa", "lisboa"));
  rooms.pop_back();
}

// A touch and the end of its time may lead there in one frame.
TEST_F(TableLobby, ComesOnceThoughTwoWaysLeadThere) {
  Open();
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  struct : engine::Owner {
  } waiting;
  int answers = 0;
  for (int way = 0; way < 2; ++way)
    stage.Get<ManageScenes>().UnloadGameJoinLobbies({&waiting, [&](const auto& answer) { answers += answer.Ok; }});
  stage.Run(1_s);
  EXPECT_EQ(answers, 2);
  const auto scenes = stage.Scenes().Loaded();
  EXPECT_EQ(std::ranges::count(scenes, SceneUtils::LobbiesScene, &engine::Scene::Name), 1);
}

TEST_F(TableLobby, IsFollowedByNoTableOnceThePlayerHasGoneHome) {
  Open();
  stage.Get<ManageScenes>().JoinGameUnloadLobbies();
  stage.Get<core::UiBus>().Send(portal::OnGameClosed{});
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("ProbeScene"));
}

// "Continue" at the result lay where "Play" is.
TEST_F(TableLobby, TakesNoTouchThatWasMeantForTheTable) {
  Open();
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  stage.Run(1_s);
  stage.Get<ManageScenes>().UnloadGameJoinLobbies();
  stage.RunUntil([&] { return stage.Find("BTN_Play") && !stage.IsOpen("ProbeScene"); }, 5_s);
  const auto searches = [&] { return stage.Portal().ArrivalsOf<rpc::Lobby::ListGroups>().size(); };
  const size_t before = searches();
  stage.Run(0.3_s);
  stage.Loop().Step(1);  // the app has stood still, and the touch has waited
  stage.Click("BTN_Play");
  stage.Run(1_s);
  EXPECT_EQ(searches(), before);
  stage.Click("BTN_Play");
  stage.Run(0.5_s);
  EXPECT_GT(searches(), before);
}

// The bar still shows what went on another device.
TEST_F(TableLobby, WhoIsRefusedForLackOfChipsSeesWhatTheyHave) {
  Open();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.Pay(std::stoll(Me), -accounts.WithId(Me)->Chips);
  stage.Click("BTN_Play");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Get<profile::UserSessionData>().Chips == 0; }, 10_s));
  stage.Run(3_s);
  stage.Shot("refused");
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "another table wouldn't help";
}

TEST_F(TableLobby, AFailureOnTheWayLeavesNothingLocked) {
  auto& portal = stage.Portal().Switches();
  portal.Fail(rpc::Grouping::Presets::Path, Status::Internal, 9);
  Open();
  stage.Run(4_s);
  stage.Shot("broken");
  portal.Fail(rpc::Grouping::Presets::Path, Status::Internal, 0);
  stage.Click("BTN_Again");
  stage.Run(1_s);
  for (const char* call : {rpc::Lobby::ListGroups::Path, rpc::Grouping::Join::Path}) {
    portal.Fail(call, Status::Internal, 9);
    stage.Click("BTN_Play");
    stage.Run(12_s);
    portal.Fail(call, Status::Internal, 0);
    if (stage.IsOpen("QuestionScene")) {
      stage.Shot("no seat");
      stage.Click("BTN_Close");
      stage.Run(1_s);
    }
  }
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
}

// Wherever the player is when the portal dies, they hear of it, and go on from there when it is back.
TEST_F(TableLobby, ADeadPortalHoldsNobody) {
  // Whoever finds the portal back a moment before their line does presses once more. gRPC pauses for a tenth of a real
  // second, in which a fast build plays two minutes.
  const auto pressUntil = [&](const char* button, const std::function<bool()>& isDone) {
    for (int seconds = 0; seconds < 600 && !isDone(); ++seconds) {
      if (seconds % 10 == 0 && stage.Find(button)) stage.Click(button);
      stage.Run(1_s);
    }
    ASSERT_TRUE(isDone());
  };
  Open();
  stage.Click("BTN_Rooms");
  stage.Run(2_s);
  stage.Portal().Stop();
  stage.Click("BTN_CreatePrivate");
  stage.Run(0.5_s);
  NameRoom();
  stage.Click("BTN_EnterPrivate");
  stage.Run(8_s);
  stage.Shot("no room");
  stage.Portal().Start();
  stage.Run(2_s);
  pressUntil("BTN_EnterPrivate", [&] { return stage.Find("BTN_NewTable") != nullptr; });

  stage.Click("BTN_NewTable");
  stage.Run(0.5_s);
  stage.Portal().Stop();
  stage.Click("BTN_Make");
  stage.Run(20_s);
  stage.Shot("no table");
  stage.Portal().Start();
  stage.Run(2_s);
  pressUntil("BTN_Make", [&] { return IsAtTable(); });
}

// Each call's first answer gets lost, and the later ones take their time.
TEST_F(TableLobby, ABadLineSeatsThePlayerOnceAllTheSame) {
  auto& portal = stage.Portal().Switches();
  const std::vector<const char*> calls = {rpc::Grouping::Presets::Path, rpc::Lobby::ListGroups::Path,
                                          rpc::Grouping::Create::Path,  rpc::Rooms::AppendGroup::Path,
                                          rpc::Grouping::Join::Path,    rpc::Rooms::CreatePrivate::Path,
                                          rpc::Rooms::Login::Path};
  const auto worsen = [&] {
    for (const char* call : calls) {
      portal.LoseAnswer(call);
      portal.Delay(call, 1.5);
    }
  };
  const auto seats = [&] {
    int mine = 0;
    for (const auto* table : stage.Portal().Get<localportal::Tables>().All()) mine += table->SeatOf(Me) >= 0;
    return mine;
  };
  worsen();
  Open();
  stage.Run(4_s);
  stage.DoubleClick("BTN_Play");
  stage.Run(1_s);
  stage.Shot("searching");
  stage.RunUntil([&] { return IsAtTable(); }, 20_s);
  EXPECT_EQ(seats(), 1);

  stage.Get<ManageScenes>().UnloadGameJoinLobbies();
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::LobbiesScene) && seats() == 0; }, 20_s);
  stage.Run(4_s);
  worsen();
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  stage.Click("BTN_CreatePrivate");
  stage.Run(0.5_s);
  NameRoom();
  stage.DoubleClick("BTN_EnterPrivate");
  stage.RunUntil([&] { return stage.Find("BTN_NewTable"); }, 20_s);
  stage.Click("BTN_NewTable");
  stage.Run(0.5_s);
  stage.DoubleClick("BTN_Make");
  stage.RunUntil([&] { return IsAtTable(); }, 20_s);
  EXPECT_EQ(seats(), 1);
  EXPECT_EQ(Table().members_size(), 1);
}

TEST_F(TableLobby, KeepsItsRoomsOpenAfterADoubleClick) {
  Open();
  stage.Run(4_s);
  stage.DoubleClick("BTN_Rooms");  // beside the panel that comes, where a touch closes it
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("BTN_CloseRooms"));
}

TEST_F(TableLobby, InGerman) {
  Open("de");
  stage.Shot("lobby");
  stage.Click("BTN_Turn");
  stage.Run(0.5_s);
  stage.Shot("turned");
  stage.Click("BTN_Rooms");
  stage.Run(2_s);
  stage.Shot("rooms");
}

// A tablet and a long phone.
TEST_F(TableLobby, FitsOtherScreens) {
  Open("de");
  stage.Click("BTN_Turn");
  for (const auto& [width, height] : {std::pair(1600, 1200), std::pair(2400, 1080)}) {
    const auto show = [&, width = width](const std::string& what) {
      stage.Run(1_s);
      stage.Shot(what + " " + std::to_string(width));
    };
    stage.Scenes().Window().resize(width, height);
    show("lobby");
    stage.Click("BTN_Rooms");
    show("rooms");
    stage.Click("BTN_JoinPrivate");
    show("private");
    stage.Get<core::UiBus>().Send(portal::OnHomeClicked{});
    stage.Run(1_s);
    engine::Scenes::FindIn<RoomsFlow>(stage.Scenes().Named(SceneUtils::LobbiesScene))
        ->GoToRoom(PublicRoom("rummy:casuals", "casuals"));
    show("tables");
    stage.Click("BTN_NewTable");
    show("new table");
    for (int i = 0; i < 3; ++i) stage.Get<core::UiBus>().Send(portal::OnHomeClicked{});
  }
}

TEST_F(TableLobby, WhoSignsInNextFindsNeitherSeatNorRoom) {
  Open();
  stage.Click("BTN_Rooms");
  stage.Run(1_s);
  stage.Click("BTN_CreatePrivate");
  stage.Run(0.5_s);
  NameRoom();
  stage.Click("BTN_EnterPrivate");
  stage.Run(2_s);
  stage.Click("BTN_NewTable");
  stage.Run(0.5_s);
  stage.Click("BTN_Make");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  ASSERT_TRUE(stage.Portal().Get<localportal::Tables>().Of(Me));
  ASSERT_TRUE(stage.Get<SharedData>().RoomToReturnTo());

  stage.Get<core::UiBus>().Send(core::OnSessionFinished());
  stage.Run(1_s);
  EXPECT_FALSE(stage.Portal().Get<localportal::Tables>().Of(Me));
  EXPECT_FALSE(stage.Get<GroupService>().IsWatching());
  EXPECT_FALSE(stage.Get<SharedData>().RoomToReturnTo());
  EXPECT_FALSE(stage.Get<Entrance>().TableToReturnTo("rummy"));
}

TEST_F(TableLobby, APlayThatAVideoPaysCostsNothing) {
  namespace api = quillongames::api::liveops;
  api::Liveops content;
  api::Operations offers;
  auto& offer = *offers.add_operations()->mutable_watch_video_to_play();
  offer.set_game_type(api::GAME_TYPE_RUMMY);
  offer.mutable_economic_resource()->set_type("chips");
  offer.mutable_economic_resource()->set_amount(100);
  api::GiveEconomicResources grant;
  *grant.mutable_resource() = offer.economic_resource();
  grant.set_signature("stake");
  offer.mutable_callback_request()->add_actions()->PackFrom(grant);
  auto& entry = *content.add_ops();
  entry.set_key("OnOpenGame");
  *entry.mutable_value() = offers;
  stage.Portal().Get<localportal::LiveOpsContent>().Set({content});
  stage.Restart();
  SignIn();
  Open();
  EXPECT_FALSE(stage.Find("BTN_PlayFree")) << "for who can pay";
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto chips = [&] { return accounts.WithId(Me)->Chips; };
  const auto leave = [&](int64_t left) {
    accounts.Pay(std::stoll(Me), left - chips());
    stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = left});
    stage.Run(0.5_s);
  };
  leave(60);
  stage.Shot("free");
  // Paid on another device before this one has asked.
  localportal::Bonuses::Grant elsewhere;
  *elsewhere.mutable_resource() = offer.economic_resource();
  auto& bonuses = stage.Portal().Get<localportal::Bonuses>();
  bonuses.Sign(elsewhere, std::stoll(Me), "stake");
  ASSERT_FALSE(bonuses.Claim(*accounts.WithId(Me), elsewhere));
  accounts.Pay(std::stoll(Me), -130);
  const int64_t before = chips();
  stage.Click("BTN_PlayFree");
  stage.RunUntil([&] { return IsAtTable(); }, 20_s);
  EXPECT_EQ(stage.Get<SharedData>().selectedBet, 100u);
  EXPECT_EQ(chips(), before + 100) << "and the match takes them";
}

TEST_F(TableLobby, AFriendIsAskedToTheTable) {
  auto& portal = stage.Portal();
  auto& residents = portal.Get<localportal::Residents>();
  const int64_t marco = residents.Named("marco").Id;
  portal.Get<localportal::Friendships>().Ask(marco, std::stoll(Me));
  portal.Get<localportal::Friendships>().Accept(std::stoll(Me), marco);
  residents.GoOffline(marco);
  residents.Go(marco, {});
  std::optional<localportal::Presence::Invitation> heard;
  portal.Get<localportal::Presence>().AtInvitation([&](const auto&, const auto& invitation) {
    heard = invitation;
    return true;
  });
  stage.Get<core::UiBus>().Send(core::OnLobbyInitialized());
  Open();
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsAtTable(); });

  auto& friends = stage.Get<ITableFriends>();
  const auto online = friends.Online();
  ASSERT_EQ(online.size(), 1u);
  EXPECT_EQ(online[0].Username, "Marco_77");
  friends.InvitePlayerToTable(online[0].UserId, 1, false, {});
  stage.RunUntil([&] { return heard.has_value(); });
  EXPECT_EQ(heard->game_id() + " " + heard->meta().at("GroupPosition"), "Rummy 1");
  EXPECT_EQ(heard->group_id(), Table().id());
  EXPECT_EQ(heard->meta().at("PresetId"), stage.Get<SharedData>().PresetId);
}
