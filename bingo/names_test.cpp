#include "bingo/names.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(BingoNames, ShowTheirRoom) {
  EXPECT_EQ(RoomPictureOf("normal", "Old Lighthouse", {}), "room-lighthouse");
  EXPECT_EQ(RoomPictureOf("express", "Night", "ROOM_lighthouse_2"), "room-lighthouse");
  EXPECT_EQ(RoomPictureOf("turbo", "Lighthouse", {}), "");
  EXPECT_EQ(RoomPictureOf("normal", "Diamonds", "x"), "");
}

TEST(BingoNames, LeadToPictures) {
  EXPECT_EQ(PictureOf({.avatar_url = "http://a/render", .hash = "h7"}, "12", "bust"),
            "http://a/render?id=12&hash=h7&size=bust");
  EXPECT_EQ(PictureOf({.avatar_url = "http://a/render"}, "12", "maxi"), "http://a/render?id=12&size=maxi");
  EXPECT_EQ(PictureOf({}, "12", "maxi"), "");
}

}  // namespace bingo
