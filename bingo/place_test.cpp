#include "bingo/place.h"

#include <gtest/gtest.h>

namespace bingo {
namespace {

using namespace rules::bingo;

// Answers what the place asks: one room is full, and the portal's best is 201.
std::string Settle(Place& place, const std::string& full = {}) {
  std::string asked;
  Reader<> portal;
  portal.On<Leave>([&](const Leave& leave) {
    asked += "leave " + leave.id + ", ";
    place.Take(Left{leave.id});
  });
  const auto join = [&](const std::string& room) {
    asked += "join " + room + ", ";
    room == full ? place.Take(Rejected{room, "is full"}) : place.Take(Joined{.id = room});
  };
  portal.On<Join>([&](const Join& wish) { join(wish.id); });
  portal.On<QuickJoin>([&](const QuickJoin&) { join("201"); });
  for (std::string next; !(next = place.Next()).empty();) portal.Read(next);
  return asked;
}

TEST(Place, LeavesThenJoins) {
  Place place;
  EXPECT_EQ(Settle(place), "join 137, ");
  place.Want("202");
  EXPECT_EQ(Settle(place), "leave 137, join 202, ");
  EXPECT_TRUE(place.IsThere());
  EXPECT_EQ(Settle(place), "");
}

TEST(Place, AFullRoomLeadsBack) {
  Place place;
  place.Want("202");
  Settle(place);
  place.Want("203");
  EXPECT_EQ(Settle(place, "203"), "leave 202, join 203, join 202, ");
}

TEST(Place, ANewerWishReplacesTheOlder) {
  Place place;
  Settle(place);
  place.Want("202");
  const std::string leaving = place.Next();
  place.Want("203");
  EXPECT_EQ(place.Next(), "") << "the last has no answer yet";
  place.Take(Left{Place::Lobby});
  EXPECT_EQ(Settle(place), "join 203, ");
}

TEST(Place, AProbeOnlyAsks) {
  Place place;
  place.Probe();
  EXPECT_EQ(Settle(place), "join 201, leave 201, join 137, ");
  EXPECT_EQ(place.Suggested(), "201");
}

TEST(Place, KnowsWhoChoseTheRoom) {
  Place place;
  place.WantBest();
  Settle(place);
  EXPECT_TRUE(place.IsChosen());
  place.Want("202");
  Settle(place);
  EXPECT_FALSE(place.IsChosen());
  place.Want("201");
  Settle(place);
  EXPECT_FALSE(place.IsChosen()) << "though the portal has suggested it";
}

}  // namespace
}  // namespace bingo
