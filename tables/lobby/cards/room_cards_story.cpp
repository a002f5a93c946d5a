// Rooms as cards, as roulette has them; poker's and buraco's look the same.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "localportal/people/residents.h"
#include "localportal/social/friendships.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/neighbours.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/game/lobby.rpc.h"
#include "quillongames/api/game/settings.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "tables/lobby/cards/avatar_options_controller.h"
#include "tables/lobby/cards/choose_table_controller.h"
#include "tables/lobby/cards/room_cards_controller.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/lobby_events.h"
#include "tables/popups/out_of_chips_popup_controller.h"
#include "tables/record/game_record.h"
#include "tables/service/lobby_service.h"

using namespace stage::literals;
using namespace tables;
using testing::ElementsAre;

namespace {

const Introduces<> roulette({.Id = "roulette",
                             .Type = liveops_api::GAME_TYPE_ROULETTE,
                             .Scene = "ProbeScene",
                             .HasRooms = false,
                             .ReadRoom = ReadRouletteRoom});

struct RoomCardsStory : stage::Story {
  RoomCardsStory() {
    stage::SignIn(stage);
    auto& portal = stage.Portal();
    portal.On<rpc::Grouping::Presets>([](const auto&, const auto&) { return group::PresetsResponse(); });
    portal.On<rpc::Settings::Settings>([](const auto&, const auto&) {
      game_api::SettingsResponse response;
      for (int i = 0; i < 6; ++i) {
        auto& room = *response.add_settings();
        room.set_setting_id("roulette:" + std::to_string(i));
        room.set_name("ROOM_CASUALS");
        room.set_description(std::to_string(20 + i) + " seconds");
        room.set_group_size(10 * i);
      }
      return response;
    });
    portal.On<rpc::Lobby::ListGroups>([](const auto&, const auto&) {
      game_api::ListGroupsResponse response;
      for (int i = 0; i < 3; ++i) {
        auto& table = *response.add_groups();
        table.set_id("t" + std::to_string(i));
        table.set_name(std::to_string(i + 1));
        table.set_capacity(9);
        for (int seat = 0; seat < 2 * i; ++seat) {
          auto& player = *table.add_players();
          player.set_id(std::to_string(100 + seat));
          player.set_position(uint32_t(seat));
        }
      }
      return response;
    });
  }
  RoomCardsController& Open() {
    stage.Get<shell::MobileLocalization>().SetLanguage("en");
    stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(liveops_api::GAME_TYPE_ROULETTE);
    auto opening = stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::LobbiesScene);
    stage.RunUntil([&] { return opening.IsDone(); });
    stage.Run(1_s);
    return *engine::Scenes::FindIn<RoomCardsController>(opening.Loaded());
  }
};

}  // namespace

TEST_F(RoomCardsStory, ShowsRoomsAndTheirTables) {
  Open();
  stage.Shot("rooms");
  stage.Click("BTN_Right");
  stage.Run(1.2_s);
  stage.Shot("further");
  stage.Click("BTN_RoomTables");
  stage.RunUntil([&] { return stage.IsOpen("PopUpChooseTable"); });
  stage.Run(1_s);
  stage.Shot("tables");
  for (const auto& [width, height] : {std::pair(2340, 1080), {1024, 768}, {1280, 720}}) {
    stage.Scenes().Window().resize(width, height);
    stage.Run(0.5_s);
    stage.Shot("tables " + std::to_string(width));
  }
  stage.Get<engine::Scenes>().FindComponent<AvatarOptionsController>()->Show("7", "john smith", "");
  stage.Run(1_s);
  stage.Shot("menu");
  stage.Click("BTN_AddFriend");
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_AddFriend"));
  stage.Get<core::UiBus>().Send(portal::OnHomeClicked{});
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("PopUpChooseTable"));
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::LobbiesScene));
  for (const auto& [width, height] : {std::pair(2340, 1080), {1024, 768}}) {
    stage.Scenes().Window().resize(width, height);
    stage.Run(0.5_s);
    stage.Shot("rooms " + std::to_string(width));
  }
}

TEST_F(RoomCardsStory, EndsNoFriendshipWithoutAQuestion) {
  auto& friendships = stage.Portal().Get<localportal::Friendships>();
  const int64_t me = std::stoll(stage.Get<net::SessionService>().UserId());
  const int64_t marco = stage.Portal().Get<localportal::Residents>().Named("marco").Id;
  friendships.Ask(marco, me);
  friendships.Accept(me, marco);
  Open();
  stage.Click("BTN_Right");
  stage.Run(1.2_s);
  stage.Click("BTN_RoomTables");
  stage.RunUntil([&] { return stage.IsOpen("PopUpChooseTable"); });
  stage.Get<engine::Scenes>().FindComponent<AvatarOptionsController>()->Show(std::to_string(marco), "marco", "");
  stage.Run(1_s);
  for (const char* answer : {"BTN_Success", "BTN_Decline"}) {  // to stay friends, then not to
    stage.Click("BTN_RemoveFriend");
    stage.Run(0.6_s);
    stage.Shot("remove");
    EXPECT_TRUE(friendships.AreFriends(me, marco));
    stage.Click(answer);
    stage.Run(1_s);
  }
  EXPECT_FALSE(friendships.AreFriends(me, marco));
}

TEST_F(RoomCardsStory, ShowsPokersCardsAndBuracosFilters) {
  auto& cards = Open();
  std::vector<RoomModel> poker;  // as a portal may list them
  for (const auto& [place, access] : {std::pair(3, 100'000), {1, 5'000}, {0, 1'000}, {2, 20'000}})
    poker.push_back({.Id = "poker:" + std::to_string(place),
                     .Name = "ROOM_VIP",
                     .Players = 4 - place,
                     .ChipsAccess = uint64_t(access),
                     .BigBlind = uint64_t(access) / 50,
                     .BetLimit = uint64_t(access) * 10});
  stage.Get<profile::UserSessionData>().Chips = 6'000;
  cards.SetRooms(poker, {});
  const auto rooms = cards.property("rooms").toList();
  for (int i = 0; i < 4; ++i) {
    EXPECT_EQ(rooms[i].toMap()["access"].toInt(), (std::array{1'000, 5'000, 20'000, 100'000}[size_t(i)]));
    EXPECT_EQ(rooms[i].toMap()["isOffered"].toBool(), i == 0);
    EXPECT_EQ(rooms[i].toMap()["canPlay"].toBool(), i < 2);
  }
  stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = 600});  // gold follows the chips
  for (const auto& room : cards.property("rooms").toList()) EXPECT_FALSE(room.toMap()["isOffered"].toBool());
  stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = 6'000});
  stage.Run(0.5_s);
  stage.Shot("poker");
  RoomModel buraco{.Id = "b", .Name = "ROOM_FRIENDS", .Players = 4, .ChipsAccess = 1'000, .Mode = 1, .TeamSize = 2};
  cards.SetRooms({buraco, buraco}, BuracoRoomFilters());
  stage.Run(0.5_s);
  for (const bool isByKey : {false, true}) {
    stage.Click("BTN_Help");
    stage.Run(0.5_s);
    stage.Shot("buraco");
    ASSERT_TRUE(stage.Find("BTN_CloseHelp"));
    isByKey ? stage.Press(Qt::Key_Escape) : stage.Click("BTN_CloseHelp");
    stage.Run(0.5_s);
    EXPECT_FALSE(stage.Find("BTN_CloseHelp"));
  }
}

// From a room's card, and from the list of its tables.
TEST_F(RoomCardsStory, OfferTheSeatThatWasPerhapsTaken) {
  auto& portal = stage.Portal();
  group::Group table;
  table.set_id("t1");
  table.add_members()->mutable_player()->set_id(stage.Get<net::SessionService>().UserId());
  portal.On<rpc::Lobby::Matchmaking>([&](const auto&, const auto&) {
    game_api::MatchmakingResponse response;
    *response.mutable_group() = table;
    return response;
  });
  portal.OnWatch<rpc::Grouping::Watch>([](const auto&, const auto&, auto line) { line(group::WatchResponse()); });
  portal.On<rpc::Grouping::Locate>([&](const auto&, const auto&) {
    group::LocateResponse response;
    *response.mutable_group() = table;
    return response;
  });
  Open();
  stage.Click("BTN_Right");
  stage.Run(1.2_s);
  for (const char* button : {"BTN_Autoplay", "BTN_SitDown"})
    for (const char* game : {"rummy", "roulette"}) {
      table.set_game_id(game);
      if (button == std::string("BTN_SitDown") && !stage.IsOpen("PopUpChooseTable")) {
        stage.Click("BTN_RoomTables");
        stage.RunUntil([&] { return stage.IsOpen("PopUpChooseTable"); });
        stage.Run(1_s);
      }
      auto& line = portal.Switches();
      line.Fail(rpc::Grouping::Join::Path, engine::Status::Unavailable, 99);
      line.Fail(rpc::Grouping::Locate::Path, engine::Status::Unavailable, 99);
      stage.Click(button);
      stage.Run(20_s);
      line.Clear();
      stage.Run(8_s);
      stage.Shot(std::string(button) + " " + game);
      EXPECT_EQ(stage.IsOpen("QuestionScene"), game == std::string("roulette")) << button;
      if (stage.IsOpen("QuestionScene")) stage.Click("BTN_Decline");
      stage.Run(1_s);
      stage.Get<Entrance>().Forget();  // else they are asked to give it up first
    }
}

TEST_F(RoomCardsStory, WhatCouldNotBePaidIsDoneAfterTheShop) {
  Open();
  AfterShop after;
  std::vector<std::string> done;
  const auto want = [&](const std::string& what) {
    after.Do(
        1'000, [&done, what] { done.push_back(what); }, [&done] { done.push_back("forgotten"); });
  };
  auto& chips = stage.Get<profile::UserSessionData>().Chips;
  auto& bus = stage.Get<core::UiBus>();
  chips = 0;
  want("first");
  bus.Send(OnOutOfChipsPopupClosed{});
  want("second");
  chips = 1'000;
  bus.Send(portal::OnIAPRewardCollected{});
  bus.Send(portal::OnIAPRewardCollected{});
  want("third");
  EXPECT_THAT(done, ElementsAre("forgotten", "second", "third"));
}

TEST(RoomFilters, NarrowAndWidenTheRooms) {
  const auto room = [](const char* id, uint32_t chairs, bool isPrivate, int players) {
    return RoomModel{.Id = id, .Players = players, .Chairs = chairs, .IsPrivate = isPrivate};
  };
  const std::vector<RoomModel> rooms = {room("a", 9, false, 1), room("b", 5, false, 3), room("c", 9, true, 2),
                                        room("d", 2, false, 9)};
  RoomFilters filters(PokerRoomFilters());
  const auto shown = [&] {
    std::string ids;
    for (const auto& one : filters.Apply(rooms)) ids += one.Id;
    return ids;
  };
  EXPECT_EQ(shown(), "dbca");
  filters.Toggle(1);
  EXPECT_EQ(shown(), "ca");
  filters.Toggle(2);  // nine and five: any
  EXPECT_EQ(shown(), "dbca");
  filters.Toggle(0);
  EXPECT_EQ(shown(), "c");
  filters.Toggle(0);
  filters.TurnOrder();
  EXPECT_EQ(shown(), "acbd");

  RoomFilters modes(BuracoRoomFilters());
  EXPECT_TRUE(modes.IsOn(3));
  modes.Toggle(5);
  EXPECT_FALSE(modes.IsOn(3));
  EXPECT_TRUE(modes.Apply({{.Mode = 1}}).empty());
}
