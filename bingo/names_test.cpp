#include "bingo/names.h"

#include <gtest/gtest.h>

namespace bingo {

TEST(BingoNames, BeginWithCapitals) {
  for (const auto& [given, shown] : {std::pair{"ana maría", "Ana María"},
                                     {"mIxEd WORDS", "Mixed WORDS"},
                                     {"élodie_b", "Élodie_B"},
                                     {"", ""},
                                     {"o'neill 77", "O'neill 77"}})
    EXPECT_EQ(Nickname(given), shown);
}

TEST(BingoNames, HideWhatADeviceMadeUp) {
  EXPECT_EQ(Alias("0a1b2c3d4e5f6", "0A1B2C3D-4E5-F6-77"), "Guest_0a1b2c3d4");
  EXPECT_EQ(Alias("ana", "0A1B2C3D-4E5-F6-77"), "Ana");
}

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
