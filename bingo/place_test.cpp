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
    room == full ? place.Take(Rejected{room, "the room is full"}) : place.Take(Joined{.id = room});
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

TEST(Place, AProbeLooksAroundBeforeItLeaves) {
  for (const bool stays : {false, true}) {
    Place place;
    place.Probe();
    EXPECT_EQ(Settle(place), "join 201, ");
    EXPECT_EQ(place.Suggested(), "201");
    EXPECT_TRUE(place.IsVisiting() && !place.IsThere());
    place.EndVisit(stays);
    EXPECT_EQ(Settle(place), stays ? "" : "leave 201, join 137, ");
    EXPECT_TRUE(place.IsThere());
  }
  Place place;
  place.Probe();
  Settle(place);
  place.Want("202");
  EXPECT_EQ(Settle(place), "leave 201, join 202, ") << "who wants elsewhere waits for nothing";
}

TEST(Place, AFullBestRoomIsNoRoomThatWasWanted) {
  Place place;
  place.Probe();
  EXPECT_EQ(Settle(place, "201"), "join 201, join 137, ");
  EXPECT_TRUE(place.IsThere());
  EXPECT_FALSE(place.TakeRefusal());
}

// Chat, small games and purchases are refused by the same message.
TEST(Place, KnowsWhichRefusalIsItsOwn) {
  struct Case {
    std::string Wanted, Id, Reason;
    bool IsTaken;
  };
  for (const auto& [wanted, id, reason, isTaken] : std::vector<Case>{{"202", "202", "closed", true},
                                                                     {"202", "anything", "Room is full", true},
                                                                     {"202", {}, "User needs to be VIP", true},
                                                                     {"202", {}, "vote", false},
                                                                     {"202", "spin", "ECONOMY_FUNDS_EXCEPTION", false},
                                                                     {"best", "quickJoin", "none", true},
                                                                     {"202", "quickJoin", "none", false}}) {
    Place place;
    Settle(place);
    wanted == "best" ? place.WantBest() : place.Want(wanted);
    place.Next();
    place.Take(Left{Place::Lobby});
    place.Next();
    place.Take(Rejected{id, reason});
    EXPECT_EQ(place.TakeRefusal().has_value(), isTaken) << id << ": " << reason;
    EXPECT_EQ(place.IsAsking(), !isTaken) << id << ": " << reason;
  }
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
