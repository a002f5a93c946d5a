#include <gmock/gmock.h>

#include "bingo/rooms/room_list.h"
#include "bingo/rooms/room_places.h"

namespace bingo {
namespace {

using namespace rules::bingo;
using testing::ElementsAre;

std::vector<std::string> IdsOf(const std::vector<ListedRoom>& rooms) {
  std::vector<std::string> ids;
  for (const auto& room : rooms) ids.push_back(room.id);
  return ids;
}

RoomList Six() {
  RoomList rooms;
  rooms.Take(Rooms{{{{.id = "dear", .priceCard = 200, .totalUsers = 1, .scheme = "turbo"},
                     {.id = "free", .priceCard = 0, .totalUsers = 9, .scheme = "normal"},
                     {.id = "quiet", .priceCard = 1000, .totalUsers = 1, .scheme = "vip"},
                     {.id = "lively", .priceCard = 1000, .totalUsers = 5, .scheme = "vip"},
                     {.id = "cheap", .priceCard = 50, .totalUsers = 7, .scheme = "normal"},
                     {.id = "palace", .priceCard = 5000, .totalUsers = 2, .scheme = "supervip"}}}});
  return rooms;
}

}  // namespace

TEST(BingoRooms, AreThoseThatThePlayerMaySee) {
  const RoomList rooms = Six();
  Account who;
  EXPECT_THAT(IdsOf(rooms.For(who)), ElementsAre("cheap", "dear"));
  who.User.payment_segment.gold = true;
  EXPECT_THAT(IdsOf(rooms.For(who)), ElementsAre("cheap", "dear", "quiet", "lively", "palace"));
  EXPECT_EQ(rooms.All.size(), 6u) << "the list that all others read stays whole";
}

TEST(BingoRooms, OfferOneWithCompany) {
  rules::Chance chance(1);
  const RoomList rooms = Six();
  for (int i = 0; i < 20; ++i) EXPECT_EQ(rooms.Any("vip", chance)->id, "lively");
  EXPECT_EQ(rooms.Any("turbo", chance)->id, "dear") << "nobody else is there, but it is the only one";
  EXPECT_EQ(rooms.Any("express", chance), nullptr);
}

TEST(BingoRooms, KeepEverybodyInTheirPlace) {
  RoomPlaces people;
  const auto ids = [&] {
    std::vector<std::string> all;
    for (const auto& one : people.Places) all.push_back(one.userID);
    return all;
  };
  people.Take(UserLoginProfile{{.ID = "me"}});
  people.Take(ConnectedUsers{4, {{.userID = "ana"}, {.userID = "me"}, {.userID = "bo"}, {.userID = "ana"}}});
  EXPECT_THAT(ids(), ElementsAre("ana", "bo"));
  people.Take(DisconnectedUser{"ana"});
  people.Take(DisconnectedUser{"nobody"});
  EXPECT_THAT(ids(), ElementsAre("", "bo"));
  people.Take(ConnectedUser{{.userID = "shy", .hide = true}});
  people.Take(ConnectedUser{{.userID = "cleo"}});
  people.Take(ConnectedUser{{.userID = "dan"}});
  EXPECT_THAT(ids(), ElementsAre("cleo", "bo", "dan"));
  people.Take(Left{"201"});
  EXPECT_TRUE(people.Places.empty());
}

}  // namespace bingo
